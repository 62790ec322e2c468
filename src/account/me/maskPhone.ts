/** A mobile number without its middle: "138 **** 0000". */
export const maskPhone = (phone: string): string =>
  phone.length === 11 ? `${phone.slice(0, 3)} **** ${phone.slice(-4)}` : phone;
