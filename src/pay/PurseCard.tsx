/*
 * A card with a label, an amount and whatever the caller places below. An undefined amount appears
 * as ¥0.00, the default of `formatMoneyText`.
 */
import type { ReactNode } from 'react'
import { AppImages } from '@/ui/AppImages'
import { formatMoneyText } from './formatMoneyText'
import styles from './PurseCard.module.css'

interface PurseCardProps {
  label: string
  amount: string | undefined
  children?: ReactNode
}

/** Shows the balance, or the commission. */
export const PurseCard = ({ label, amount, children }: PurseCardProps) => (
  <section className={styles.card}>
    <img src={AppImages.myAccountLogo} alt="" />
    <h2>{label}</h2>
    <strong>{formatMoneyText(amount)}</strong>
    {children}
  </section>
)
