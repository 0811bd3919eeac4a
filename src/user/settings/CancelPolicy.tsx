/*
 * Renders the policy text around the shared list of cancellation rules.
 */
import { cancelRules } from '@/agreed/cancelRules'
import styles from './CancelPolicy.module.css'

/** The cancellation policy, to be read before a booking. */
export function CancelPolicy() {
  // Numbers start at 1, and only the last rule ends with a full stop: three rules give "1、…；",
  // "2、…；", "3、…。". The text is also the key, so no two rules may be equal.
  return (
    <article className={styles.policy}>
      <h2>摄影计划取消政策</h2>
      <p>
        更新日期：2020年 4 月27日
        <br />
        生效日期：2020年 4 月27日
      </p>
      <p>
        因摄影师档期均为提前预约，如临时取消会导致摄影师直接损失档期所有费用，所以根据不同取消时间，设置以下取消政策，若已经确定无法如期拍摄，请仔细阅读并接受即可。
      </p>
      <ol>
        {cancelRules.map(({ text }, index) => (
          <li key={text}>{`${index + 1}、${text}${index < cancelRules.length - 1 ? '；' : '。'}`}</li>
        ))}
      </ol>
    </article>
  )
}
