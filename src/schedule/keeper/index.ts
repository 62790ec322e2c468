export { type FormKeeper, useChildKeeper, useFormKeeper, useKeptState } from './formKeeper';
