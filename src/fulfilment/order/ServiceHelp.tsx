import { serviceChat } from '@/people/serviceChat'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './ServiceHelp.module.css'

/** Link to the support chat, for places where customers may lose money for photos that they have not received. */
export const ServiceHelp = ({ question }: { question: string }) => (
  <DebouncedTapArea data-small className={styles.help} onTap={serviceChat()}>
    {question}
    <b>请联系客服</b>
  </DebouncedTapArea>
)
