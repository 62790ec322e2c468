import { expect, it } from 'vitest';
import { CloudRequestError } from './CloudRequestError';
import { syncErrorMessage } from './syncErrorMessage';

const named = (name: string, message = ''): Error => Object.assign(new Error(message), { name });

it.each([
  [new CloudRequestError('SYNC_UNAVAILABLE', 429), '云同步暂不可用，请稍后重试。'],
  [new CloudRequestError('SLOW_DOWN', 429), '云同步繁忙，请稍后重试。'],
  [new CloudRequestError('CURSOR_EXPIRED', 409), '（CURSOR_EXPIRED）'],
  [new CloudRequestError('INVALID_CLOUD_DATA'), '无法读取此账号的云端数据'],
  [named('TimeoutError', 'Request timed out.'), '同步超时'],
  [named('AbortError'), '网络连接失败'],
  [new TypeError('Network request failed'), '网络连接失败'],
  [new TypeError("Cannot read properties of undefined (reading 'id')"), '无法完成同步，请重试。'],
  [new Error('{"issues":1}'), '无法完成同步，请重试。'],
  [new Error('缺少 1 张已保存的照片。'), '缺少 1 张已保存的照片。'],
])('says of %o what the user can do', (failure, text) => {
  expect(syncErrorMessage(failure)).toContain(text);
});
