export { createPublished } from './published';
export { createQueue, type Queue } from './queue';
