export const CODE_LENGTH = 6;

/** The code in a typed or pasted text. */
export const codeDigits = (typed: string): string => typed.replace(/\D/g, '').slice(0, CODE_LENGTH);
