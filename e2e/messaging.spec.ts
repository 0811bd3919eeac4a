/*
 * Drives two phones through one chat while the connection breaks in different ways, and then
 * compares what both of them show. `meet` signs both friends in and opens their chats, the tests
 * write from one side, and `expectDelivered` checks the two logs. Trouble comes from
 * `context.setOffline`, from closing or reloading a page, or from `server.chat.lines.interfere`,
 * which decides what happens to each departure from the server. A page opened later in the same
 * browser context has to finish what the earlier one left undone.
 */
import type { Browser, BrowserContext, Page } from '@playwright/test'
import { chromiumArguments, chromiumPath } from '../scripts/chromium.ts'
import { expect, password, speak, tap, test, topPage, voicePatience } from './journey.ts'

const photo = 'server/seeds/photos/persimmon.jpg'

// The fake device gives the microphone a signal without any hardware, and the granted permission
// keeps a prompt from holding up the recording.
test.use({
  permissions: ['microphone'],
  launchOptions: {
    executablePath: chromiumPath(),
    args: [...chromiumArguments, '--use-fake-device-for-media-stream'],
  },
})

/** Runs in the page: keeps the voice message that it plays. The app's own sounds are not MP4 files. */
function listen() {
  const { decodeAudioData } = AudioContext.prototype
  AudioContext.prototype.decodeAudioData = function (file) {
    // One character stands for one byte, so two recordings can be compared as strings. The copy
    // has to be made before decoding, because decoding detaches the buffer.
    const text = String.fromCharCode(...new Uint8Array(file))
    if (text.includes('ftyp')) Object.assign(window, { played: text })
    return decodeAudioData.call(this, file)
  }
}

/**
 * Each call opens a new page in the same browser context, so it finds the login and the storage
 * that a closed page left behind. The text field shows that the chat is ready.
 */
async function openChat(phone: BrowserContext, partner: string): Promise<Page> {
  const page = await phone.newPage()
  await page.goto('/')
  await page.getByRole('button', { name: '消息' }).click()
  await page.getByRole('button', { name: new RegExp(`^${partner}`) }).click()
  await page.getByPlaceholder('请输入消息').waitFor()
  return page
}

/**
 * Must run before `openChat`: the request shares its cookies with the pages of this context, and
 * an init script reaches only pages that load after it was added.
 */
async function signIn(phone: BrowserContext, mobile: string) {
  await phone.request.post('/usr/login/', { data: { username: mobile, status: '0', password } })
  await phone.addInitScript(listen)
}

/** The phones of two friends who have not written to each other yet. */
async function meet(phone: BrowserContext, browser: Browser) {
  // A context of its own keeps the friend's login and storage apart, and keeps the friend online
  // when the first phone goes offline. The `server` fixture closes it at the end.
  const other = await browser.newContext()
  await Promise.all([signIn(phone, '12000000201'), signIn(other, '12000000209')])
  const [mine, theirs] = await Promise.all([openChat(phone, '白露'), openChat(other, '林见鹿')])
  return { mine, theirs }
}

async function write(page: Page, text: string) {
  await page.getByPlaceholder('请输入消息').fill(text)
  await page.keyboard.press('Enter')
}

/** The messages of a chat, oldest first, with 图片 and 语音 for pictures and voices; without the notice that the two are friends. */
const chatOf = (page: Page) =>
  page
    .getByRole('log')
    .evaluate((list) =>
      [...list.querySelectorAll('p, [aria-label^="图片"], [aria-label^="语音"]')]
        .map((entry) => entry.ariaLabel?.slice(0, 2) ?? entry.textContent)
        .filter((text) => !text?.includes('朋友验证请求')),
    )

/**
 * Compares the whole list, so a lost, doubled or swapped message fails. It polls with the patience
 * for voices, since the list may contain one.
 */
const expectChat = (page: Page, chat: string[]) =>
  expect.poll(() => chatOf(page), { timeout: voicePatience }).toEqual(chat)

/** Both phones show the chat, and the sender's phone shows all as delivered. */
async function expectDelivered(mine: Page, theirs: Page, chat: string[]) {
  await expectChat(theirs, chat)
  // The friend can have the message before its answer reaches the sender, so this waits until no
  // label such as 发送中 is left.
  await expect(mine.getByLabel(/发送/)).toHaveCount(0)
  await expectChat(mine, chat)
}

test('no message gets lost or doubled when the page is closed while it is sent', async ({
  context,
  browser,
  server,
}) => {
  const { mine, theirs } = await meet(context, browser)
  const { lines } = server.chat

  await context.setOffline(true)
  await write(mine, '存好了，还没发')
  await write(mine, '还有一条')
  // Both messages have to be on the screen as unsent before the page closes; otherwise the test
  // would not show that they outlive it.
  await expect(mine.getByLabel('发送中')).toHaveCount(2)
  await mine.close()
  await context.setOffline(false)
  const second = await openChat(context, '白露')
  await expectDelivered(second, theirs, ['存好了，还没发', '还有一条'])

  // Set up before the message is written, or its answer could slip through. Everything else
  // departs as usual; the first `ack` is held back, the interference ends, and the page closes.
  // The server has taken the message by then, but the page never learns of it, so the next page
  // must not make a second one of it.
  const died = new Promise<void>((resolve) => {
    lines.interfere = ({ ctrl }, departure) => {
      if (ctrl !== 'ack') return departure.send()
      lines.interfere = undefined
      second.close().then(resolve)
    }
  })
  await write(second, '发了，没等到回答')
  await died
  const third = await openChat(context, '白露')
  await write(third, '后来写的')
  await expectDelivered(third, theirs, ['存好了，还没发', '还有一条', '发了，没等到回答', '后来写的'])
})

test('a message whose answer got lost arrives once', async ({ context, browser, server }) => {
  const { mine, theirs } = await meet(context, browser)
  const { lines } = server.chat
  // Cuts only the first `ack` and then removes itself, so that later answers get through and the
  // sender can settle both messages.
  lines.interfere = ({ ctrl }, departure) => {
    if (ctrl !== 'ack') return departure.send()
    lines.interfere = undefined
    departure.cut()
  }
  await write(mine, '周六有空吗')
  await write(mine, '一起去拍雪')
  await expectDelivered(mine, theirs, ['周六有空吗', '一起去拍雪'])
})

/** The picture full screen, and the voice as it is played. */
async function mediaOf(page: Page) {
  await page
    .getByRole('button', { name: /^语音.秒/ })
    .first()
    .click()
  // `listen` sets `played` once an MP4 file is decoded, so this waits for the tapped voice message
  // and not for another sound.
  const voice = await page.waitForFunction(() => (window as { played?: string }).played)
  await page.getByRole('log').getByRole('button', { name: '图片' }).click()
  // A `blob:` address is valid only inside its own page, so the bytes are read there and handed
  // over as text, one character per byte.
  const picture = await page.locator('[data-route="/galleryBrowserPage"] img[src^="blob:"]').evaluate(async (image) => {
    const reply = await fetch((image as HTMLImageElement).src)
    return String.fromCharCode(...new Uint8Array(await reply.arrayBuffer()))
  })
  await page.goBack()
  return { picture, voice: await voice.jsonValue() }
}

test('what was written without a network arrives in order, byte for byte', async ({ context, browser }) => {
  const { mine, theirs } = await meet(context, browser)
  /** The picker has the photo already. */
  const sendPhoto = async () => {
    // This panel closes a moment after the text field has got the focus, and its button moves: a click would miss it.
    await expect(mine.locator('[data-open]')).toHaveCount(0)
    await mine.getByRole('button', { name: '更多' }).last().click()
    await tap(mine, '照片')
    await topPage(mine).getByRole('button', { name: /^选择/ }).first().click()
    await topPage(mine).getByRole('button', { name: '确定(1)' }).click()
  }
  // Loads the photo into the picker while there is still a network, then goes back without sending
  // it. Offline, `sendPhoto` only has to select it.
  await mine.getByRole('button', { name: '更多' }).last().click()
  await mine.getByRole('button', { name: '照片' }).click()
  await mine.locator('input[type=file]').setInputFiles(photo)
  await mine.getByRole('button', { name: '确定(1)' }).waitFor()
  await mine.goBack()

  await context.setOffline(true)
  await write(mine, '看这个')
  await sendPhoto()
  await expectChat(mine, ['看这个', '图片'])
  // The browser first has to load the AAC encoder.
  await speak(mine)
  await mine.getByRole('button', { name: '键盘' }).click()
  await expectChat(mine, ['看这个', '图片', '语音'])
  await write(mine, '听到了吗')

  // Without a network the reload may fail, which is fine here: it is meant to discard what the
  // page held in memory. What arrives later must come from storage.
  await mine.reload().catch(() => {})
  await context.setOffline(false)
  await mine.close()
  const back = await openChat(context, '白露')
  await expectDelivered(back, theirs, ['看这个', '图片', '语音', '听到了吗'])
  const [sent, received] = [await mediaOf(back), await mediaOf(theirs)]
  // Compare to booleans: the files would make an endless error message.
  expect([received.picture === sent.picture, received.voice === sent.voice]).toEqual([true, true])
})

test('a second window takes over messages that are still being sent', async ({ context, browser, server }) => {
  const { mine, theirs } = await meet(context, browser)
  const { lines } = server.chat
  // Holds back every `ack` but lets the rest depart: the friend gets the message while the first
  // window still takes it as unsent.
  lines.interfere = ({ ctrl }, departure) => (ctrl === 'ack' ? undefined : departure.send())
  await write(mine, '在路上')
  await expectChat(theirs, ['在路上'])
  // Ends before the second window opens, so that the answers to that window arrive.
  lines.interfere = undefined
  const second = await openChat(context, '白露')
  await expect(mine.getByText('已在其他窗口打开')).toBeVisible()
  await write(second, '接着写')
  await expectDelivered(second, theirs, ['在路上', '接着写'])
})
