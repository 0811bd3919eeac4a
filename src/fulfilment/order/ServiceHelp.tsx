import { serviceChat } from '@/people/serviceChat'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './ServiceHelp.module.css'

/** Leads to the chat with the service, from where a customer may pay for what he has not got. */
export const ServiceHelp = ({ question }: { question: string }) => (
  <DebouncedTapArea data-small className={styles.help} onTap={serviceChat()}>
    {question}
    <b>请联系客服</b>
  </DebouncedTapArea>
)
