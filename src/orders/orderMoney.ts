import { isValidMoney } from '@/core/validation'

/** An amount of an order, or a sign that it cannot be told. */
export const orderMoney = (amount = '') => (isValidMoney(amount) ? amount : '--')
