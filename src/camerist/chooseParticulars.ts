import { showRegionPicker } from '@/map/region/RegionPicker'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { showWheels } from '@/ui/dialogs/showWheels'

const genders = ['保密', '男', '女']

/** The name of a gender by its code. */
export const genderName = (gender: string | undefined) => genders[Number(gender || -1)] ?? ''

/** Asks for the gender. Returns its code: 0 not told, 1 male, 2 female. */
export async function chooseGender(present: string | undefined): Promise<string | undefined> {
  closeKeyboard()
  const wheel = genders.map((label, value) => ({ label, value: String(value) }))
  const chosen = await showWheels({ title: '请选择性别', wheels: [wheel], start: present ? [present] : undefined })
  return chosen?.[0]
}

/** Asks where the user lives. Returns a province, or a province and a city joined by a comma. */
export async function chooseAddress(present = ''): Promise<string | undefined> {
  closeKeyboard()
  const region = await showRegionPicker(present.split(','))
  if (!region) return undefined
  const { provinceName, cityName } = region
  // A municipality such as 上海市 is province and city in one.
  return provinceName.includes('市') || !cityName ? provinceName : `${provinceName},${cityName}`
}
