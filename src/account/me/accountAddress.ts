import type { Account } from '@/data/schemas';
import { maskPhone } from './maskPhone';

type User = Account['user'];

/** Empty for phone accounts: the address that the service gives them leads nowhere. */
export const mailAddress = ({ email }: User): string => (email.endsWith('.invalid') ? '' : email);

/** By what the user signs in, as it is shown. */
export const accountAddress = (user: User): string => mailAddress(user) || maskPhone(user.phoneNumber ?? '');
