/*
 * Looks up one user by the typed id and shows a card with the user's facts, ways to what the user
 * has published, and buttons that change rights or ban. The page component owns the bloc and the
 * searched name, and hands `loadAnew` down as `onChanged`. Both buttons go through
 * `runStaffAction`, which asks first and then sends. Only the change of rights loads the user
 * again afterwards, because the card and the button's wording depend on `isStaff`.
 */
import { useState } from 'react'
import { TripleState } from '@/core/bloc/states'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RecordPage } from '@/ui/visual/RecordPage'
import { SettingRow } from '@/user/settings/SettingRow'
import { AdminApi, type ManagedUser } from './AdminApi'
import styles from './AdminUserManagePage.module.css'
import { runStaffAction } from './runStaffAction'

interface AdminUserManagePageProps {
  title: string
  /** The user to show at first. */
  username?: string
}

/**
 * Declaration merging: the arguments of this path join those that other pages declare for theirs.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/adminManagerPage': AdminUserManagePageProps
  }
}

/** Finds a user by id. Staff can see what the user has published, change the user's rights, and ban the user. */
export function AdminUserManagePage({ title, username = '' }: AdminUserManagePageProps) {
  // `text` follows each keystroke, while `wanted` changes only on a search. Typing therefore
  // leaves the load key alone, and the user shown stays until the search is sent.
  const [text, setText] = useState(username)
  const [wanted, setWanted] = useState(username)
  const bloc = useOwned(() => AdminApi.record((api, name: string) => api.fetchUserWithStaffFlag(name)))
  // Loads the name of the last search, not the text in the bar, so an unfinished entry there does
  // not swap the user after a change of rights.
  const loadAnew = async () => {
    await bloc.load(wanted)
    // The load has failed: the user stays on the page, but the data may be out of date.
    if (bloc.data && bloc.state instanceof TripleState) showToast(bloc.state.message ?? '')
  }
  const search = (typed: string) => {
    const name = typed.trim()
    // Searching the same name again leaves `wanted` and with it the load key unchanged, so the
    // load has to be started by hand. For a different name this call would be wrong: `loadAnew`
    // still holds the old `wanted` from this render.
    if (name === wanted) loadAnew()
    setWanted(name)
  }
  return (
    <PageScaffold bar={<CommonAppBar title={title} />}>
      <div className={styles.page}>
        <SearchInputBar
          className={styles.search}
          value={text}
          hint="请输入您要搜索的quovix ID"
          height={30}
          onChange={setText}
          onSearch={search}
        />
        <RecordPage
          bloc={bloc}
          loadKey={wanted}
          emptyText=""
          buildContent={(managed) => <AdminUserActions {...managed} onChanged={loadAnew} />}
        />
      </div>
    </PageScaffold>
  )
}

/**
 * The spread of `ManagedUser` in `buildContent` supplies `user` and `isStaff`; both come from the
 * same load, so the wording of the button and the value it sends agree.
 */
function AdminUserActions({ user, isStaff, onChanged }: ManagedUser & { onChanged: () => void }) {
  const { username, nickname = '', is_show_camerist } = user
  // The flag is a string: only '1' counts as a photographer, and a missing flag counts as an
  // ordinary user, who gets the row for stories alone.
  const isPhotographer = is_show_camerist === '1'
  const verb = isStaff ? '取消' : '添加'
  const changeRights = () =>
    runStaffAction({
      question: `是否${verb}该用户管理权限?`,
      // `agree` is the wanted new state, the opposite of the present one: for a staff member the
      // button reads 取消管理权限 and sends '0', for anybody else it reads 添加管理权限 and sends '1'.
      send: () => ApiClient.post('/main/add_official_staff/', { username, agree: isStaff ? '0' : '1' }),
      done: `已${verb}该用户管理权限`,
      onDone: onChanged,
    })
  const ban = () =>
    runStaffAction({
      question: '是否封禁该用户?\n封禁后无法解除，进行中的订单将退款或结算。',
      send: () => ApiClient.delete('/works/violation_delete/', { vio_type: 'user', user_id: username }),
      done: '该用户已被封禁',
      failed: '封禁失败,请重试',
    })
  // The route is limited to the three paths that take a title and a `userModel`, so one push fits
  // them all. With the nickname 小林 and the kind 故事, the page is titled 小林的故事.
  const contentRow = (kind: string, route: '/adminWorksPage' | '/adminSeriesPage' | '/adminStoryPage') => (
    <SettingRow
      title={`查看${kind}`}
      onTap={() => navigator.push(route, { title: `${nickname}的${kind}`, userModel: user })}
    />
  )
  return (
    <div className={styles.user}>
      <AdminUserCard user={user} isStaff={isStaff} />
      <div className={styles.ways}>
        {isPhotographer && contentRow('作品', RouteTable.adminWorksPage)}
        {isPhotographer && contentRow('摄影服务', RouteTable.adminSeriesPage)}
        {contentRow('故事', RouteTable.adminStoryPage)}
      </div>
      <div className={styles.actions}>
        <StyledButton width={140} height={32} size={14} color={colors.goldDeep} onTap={changeRights}>
          {`${verb}管理权限`}
        </StyledButton>
        <StyledButton width={140} height={32} size={14} onTap={ban}>
          封禁用户
        </StyledButton>
      </div>
    </div>
  )
}

function AdminUserCard({ user, isStaff }: ManagedUser) {
  const { username, nickname, photo_url, score, location, is_show_camerist } = user
  // The rows appear in the order of these keys. The role joins two flags: a photographer with
  // staff rights reads 摄影师 (管理员), an ordinary user just 用户.
  const facts = {
    'Quovix ID': username,
    昵称: nickname,
    分数: score,
    位置: location,
    身份: (is_show_camerist === '1' ? '摄影师' : '用户') + (isStaff ? ' (管理员)' : ''),
  }
  return (
    <div className={styles.card}>
      <NetworkImageView address={photo_url} imageType={QVImageType.head_circle_200} width={100} />
      <dl>
        {Object.entries(facts).map(([label, value]) => (
          <div key={label}>
            <dt>{label}:</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}
