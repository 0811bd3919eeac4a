/*
 * Asks for the way to pay in a bottom sheet that shows the time left and the amount. The chosen
 * type is state of the sheet and reaches the caller only when the pay button confirms it. The
 * countdown is for display: when it reaches zero, the sheet stays open and the button keeps
 * working.
 */
import { useEffect, useState } from 'react'
import { AppImages } from '@/ui/AppImages'
import { StyledButton } from '@/ui/controls/StyledButton'
import { askInSheet } from '@/ui/dialogs/AppBottomSheet'
import { SelectableIconRow } from '@/ui/rows/SelectableIconRow'
import styles from './PaymentMethodSheet.module.css'

/**
 * The values are numbers from 0, and ALIPay is 0. Compare the sheet's answer with undefined,
 * because a plain truth test would take Alipay for a closed sheet.
 */
export enum QVPaymentType {
  ALIPay,
  WX,
  Unionpay,
}

interface PaymentMethodOption {
  title: string
  icon: string
  type: QVPaymentType
}

const options: PaymentMethodOption[] = [{ title: '支付宝', icon: AppImages.paymentAlipay, type: QVPaymentType.ALIPay }]

interface PaymentMethodSheetProps {
  /** Time left for the payment. */
  seconds: number
  /** As the server sends it, without rounding, because this is what will be paid. */
  amount: string
  onConfirm: (type: QVPaymentType) => void
}

/** Asks how to pay. Undefined if the user closed the sheet. */
export const showPaymentMethodSheet = (bill: Omit<PaymentMethodSheetProps, 'onConfirm'>) =>
  askInSheet<QVPaymentType>('选择支付方式', (answer) => <PaymentMethodSheet {...bill} onConfirm={answer} />)

function PaymentMethodSheet({ seconds, amount, onConfirm }: PaymentMethodSheetProps) {
  // The first choice must be one of `options`, or no row would be marked while the button still
  // confirms it.
  const [type, setType] = useState(QVPaymentType.ALIPay)
  return (
    <div className={styles.sheet}>
      <PaymentCountdownHeader seconds={seconds} />
      <PaymentMethodList chosen={type} onChoose={setType} />
      <PayButton amount={amount} onTap={() => onConfirm(type)} />
    </div>
  )
}

interface PaymentMethodListProps {
  chosen: QVPaymentType
  onChoose: (type: QVPaymentType) => void
}

/**
 * `type` is taken out of the option because it becomes the key and the comparison. Only the title
 * and the icon go on to the row.
 */
const PaymentMethodList = ({ chosen, onChoose }: PaymentMethodListProps) =>
  options.map(({ type, ...option }) => (
    <SelectableIconRow key={type} {...option} selected={type === chosen} onTap={() => onChoose(type)} />
  ))

const PayButton = ({ amount, onTap }: { amount: string; onTap: () => void }) => (
  <StyledButton className={styles.pay} width={335} height={48} size={17} onTap={onTap}>
    支付￥{amount}
  </StyledButton>
)

/**
 * The ticking state lives here, so each second draws only the header again and not the whole
 * sheet. 3725 seconds are shown as 01:02:05.
 */
function PaymentCountdownHeader({ seconds }: { seconds: number }) {
  const left = useSecondsLeft(seconds)
  return (
    <header className={styles.header}>
      <h2>选择支付方式</h2>
      <p>
        支付剩余时间：<time>{countdownText(left)}</time>
      </p>
    </header>
  )
}

/** Calculated from the clock, because timers stop while the phone sleeps. */
function useSecondsLeft(seconds: number): number {
  const [left, setLeft] = useState(seconds)
  useEffect(() => {
    // The end is fixed once. If 90 seconds were left and the timer slept for 60, the next tick
    // shows 30.
    const end = Date.now() + seconds * 1000
    const timer = setInterval(() => {
      // Rounded up, so 0.4 seconds still count as 1, and 0 appears only once the end is reached. A
      // late tick cannot go below 0.
      const next = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      setLeft(next)
      if (next === 0) clearInterval(timer)
    }, 1000)
    // Stops the timer when the sheet closes early or gets another number of seconds.
    return () => clearInterval(timer)
  }, [seconds])
  return left
}

/** 09:05:00. Whole days are left out. */
const countdownText = (seconds: number) =>
  [(seconds / 3600) % 24, (seconds / 60) % 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':')
