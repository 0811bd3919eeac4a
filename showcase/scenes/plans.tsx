/*
 * Shows rating panels, refund steps and friend rows with fixed data. The second record of each
 * pair is built from the first or reuses it, so a change to `evaluation` or `asked` reaches
 * several panels. Handlers do nothing and serve only to put the components in their tappable form.
 */
import { FriendPickHeading, FriendPickRow } from '@/chat/contacts/FriendPickRow'
import { EvaluationRatingPanel } from '@/fulfilment/plans/EvaluationRatingPanel'
import { RefundProgressStepRow } from '@/fulfilment/plans/RefundProgressStepRow'
import { UploadedImage } from '@/models/UploadedImage'
import { AppImages } from '@/ui/AppImages'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

const nothing = () => {}
/**
 * Pads nothing, so pass all three digits: `face(301)` gives `files/seed/face-301.jpg`.
 */
const face = (number: number) => `files/seed/face-${number}.jpg`

const evaluation = {
  nickname: '小鱼',
  photo: face(301),
  title: '五月的风',
  create_datetime: '2026-05-02 10:12:33',
  content: '等到了最后的光。摄影师很耐心，一路都在聊天，不知不觉就拍完了。',
  global_stars: '4.5',
  imgs: [UploadedImage.of({ img_url: 'files/seed/photo-004.jpg', width: '1200', height: '1440' })],
}
/**
 * Later keys win over the spread, so the reply has its own name, photo, text and stars. It keeps
 * the title, the time and the very same `imgs` array as `evaluation`.
 */
const answer = { ...evaluation, nickname: '林见鹿', photo: face(201), content: '谢谢你，下次见！', global_stars: '5' }

/**
 * Used as the first step of a refund that went through and as the only step of one still waiting.
 * The `\n` splits the description into two lines of text.
 */
const asked = {
  title: '申请退款，等待摄影师确认',
  time: '2026-06-18 09:12',
  description: '摄影师将在24小时内处理\n逾期未处理，系统将自动退款',
}

export const group: SceneGroup = {
  title: '评价、退款与好友',
  scenes: [
    {
      name: 'EvaluationRatingPanel',
      height: 1100,
      view: (
        <>
          <EvaluationRatingPanel evaluation={evaluation} onPhotoTap={nothing} />
          <EvaluationRatingPanel evaluation={answer} isReply />
        </>
      ),
    },
    {
      name: 'RefundProgressStepRow',
      height: 500,
      view: (
        <States
          wide
          of={{
            退款成功: (
              <>
                <RefundProgressStepRow {...asked} />
                <RefundProgressStepRow
                  title="摄影师同意退款，退款处理中"
                  time="2026-06-18 10:40"
                  description="退款将原路返回"
                  endIcon={AppImages.refunding}
                />
              </>
            ),
            等待摄影师: <RefundProgressStepRow {...asked} />,
          }}
        />
      ),
    },
    {
      name: 'FriendPickRow',
      height: 300,
      view: (
        <>
          <FriendPickHeading small>已选</FriendPickHeading>
          <FriendPickRow nickname="林见鹿" onRemove={nothing} />
          <FriendPickHeading>关注的用户</FriendPickHeading>
          <FriendPickRow nickname="江小满" photo={face(205)} isChosen onAdd={nothing} />
          <FriendPickRow nickname="米粒妈妈和她的大耳朵小狗和一只总也不回家的橘猫" photo={face(305)} onAdd={nothing} />
        </>
      ),
    },
  ],
}
