/*
 * Lists the ways to reach the support, taken from the stored settings, and offers a chat if there
 * is one. A table decides the order, the label and what a tap does: call, copy or nothing. Each
 * entry is looked up by its key in the settings and left out if it has no value.
 */
import { serviceChat } from '@/people/serviceChat'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { callPhone } from '@/platform/openUrl'
import { showToast } from '@/platform/showToast'
import { localContactData } from '@/storage/SeriesSettingsCache'
import { useSeriesSettings } from '@/storage/useSeriesSettings'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './ContactUsPage.module.css'

/**
 * Takes the label first and returns the tap handler, so the table can hold handlers before any
 * value is known. The message appears only if copying succeeded.
 */
const copy = (name: string) => async (value: string) => {
  if (await copyToClipboard(value)) showToast(`已复制${name}`)
}

/** The contact data of the support, in the order of the page. */
const contacts: [key: string, label: string, onTap?: (value: string) => void][] = [
  ['telephone', '联系方式', callPhone],
  ['email', '电子邮箱'],
  ['wechat', '微信', copy('微信')],
  ['public_nu', '公众号', copy('公众号')],
]

export function ContactUsPage() {
  // If the user comes from the login page, the settings may still be loading.
  useSeriesSettings()
  // Read again at each render, so a later render picks up settings that have arrived since.
  const values = localContactData()
  // If this gives nothing, the chat button is left out.
  const openChat = serviceChat()
  return (
    <PageScaffold bar={<CommonAppBar title="联系我们" />} className={styles.page} scrolls>
      {contacts.map(([key, label, onTap]) => {
        // A missing and an empty value both hide the whole section, label included.
        const value = values[key]
        if (!value) return null
        // Without a handler, as for the email, the value is plain text. `data-call` is `undefined`
        // rather than `false` for the other rows, because React would write `false` into a data
        // attribute as text.
        return (
          <section key={key} className={styles.contact}>
            <h2>{label}</h2>
            {onTap ? (
              <DebouncedTapArea
                className={styles.value}
                data-small
                data-call={key === 'telephone' || undefined}
                onTap={() => onTap(value)}
              >
                {value}
                {key !== 'telephone' && <img src={AppImages.copy} alt="复制" />}
              </DebouncedTapArea>
            ) : (
              <span className={styles.value}>{value}</span>
            )}
          </section>
        )
      })}
      {openChat && (
        <StyledButton className={styles.chat} width={101} height={36} onTap={openChat}>
          在线客服
        </StyledButton>
      )}
    </PageScaffold>
  )
}
