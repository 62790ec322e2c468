export { AppError, errorText } from './appError';
