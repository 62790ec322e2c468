import { expect, it } from 'vitest';
import { drag, startApp, wideSize } from './app';
import { addItem, chooseDay, openItem, openSchedule, told } from './items';
import { press } from './signUp';

const app = startApp();

it('finds an item by its day and by pinyin, and marks it done, not done and due later', async () => {
  const page = await openSchedule(app, '13800000001');
  await chooseDay(page, '3月12日');
  await addItem(page, { type: '事件', title: '护肤疗程', time: '14:30' });
  await addItem(page, { type: '提醒', title: '回访李先生', time: '16:00' });
  await press(page, '回到今天');
  await page.getByText('暂无日程').first().waitFor();

  await chooseDay(page, '3月12日');
  await openItem(page, '护肤疗程，14:30');
  await page.getByText('2027年3月12日周五').waitFor();
  await page.keyboard.press('Escape');

  await openItem(page, '回访李先生，16:00');
  await press(page, '标记完成');
  await told(page, '已标记为完成');
  await page.reload();
  await chooseDay(page, '3月12日');
  await openItem(page, '回访李先生');
  await press(page, '取消标记');
  await told(page, '已取消标记');
  await press(page, '稍后提醒');
  await press(page, '明天 09:00');
  await told(page, '将于明天 09:00 再次提醒');

  await page.reload();
  await press(page, '搜索日程');
  await page.getByPlaceholder('搜索事件和提醒').fill('hflxs');
  await page.getByRole('button', { name: '打开“回访李先生”，3月11日周四 · 09:00' }).click();
  await press(page, '标记完成');
  await told(page, '已标记为完成');
});

it('a sheet leaves with a drag or with Escape, and springs back from half a drag', async () => {
  const page = await openSchedule(app, '13800000002');
  await addItem(page, { type: '提醒', title: '买花', time: '18:00' });
  const details = page.getByRole('dialog', { name: '提醒详情' });
  const top = async (): Promise<number> => (await details.getByRole('heading').boundingBox())?.y ?? 0;
  const pull = async (distance: number): Promise<void> => {
    const y = (await top()) + 10;
    await drag(page, { x: 100, y }, { x: 100, y: y + distance }, 400);
  };

  await openItem(page, '买花');
  await press(page, '标记完成');
  await told(page, '已标记为完成');
  const place = await top();
  await pull(60);
  await expect.poll(top).toBe(place);
  await pull(400);
  await details.waitFor({ state: 'detached' });
  await openItem(page, '买花');
  await press(page, '取消标记');
  await page.keyboard.press('Escape');
  await details.waitFor({ state: 'detached' });
  expect(await page.getByRole('dialog').count()).toBe(0);
});

it('beside the wide timeline, Escape leaves one page at a time and asks before anything typed is lost', async () => {
  const page = await openSchedule(app, '13800000003', wideSize);
  await press(page, '查看时间轴');
  await press(page, '新建日程');
  await page.getByLabel('标题').fill('面谈');
  await press(page, '重复，不重复');
  await page.getByRole('heading', { name: '重复' }).waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('heading', { name: '重复' }).waitFor({ state: 'detached' });
  expect(await page.getByLabel('标题').inputValue()).toBe('面谈');
  await page.keyboard.press('Escape');
  await press(page, '放弃');
  await page.getByLabel('标题').waitFor({ state: 'detached' });
});

it('in a wide window the keyboard keeps to what is shown, and comes back to where a page was opened', async () => {
  const page = await openSchedule(app, '13800000005', wideSize);
  const hasFocus = (name: string) => page.locator(':focus').and(page.getByRole('button', { name })).waitFor();
  await page.getByRole('tab', { name: '我的' }).focus();
  await page.keyboard.press('Tab');
  await hasFocus('3月10日，周三');

  await page.getByRole('button', { name: '新建日程' }).first().focus();
  await page.keyboard.press('Enter');
  await hasFocus('关闭');
  await page.keyboard.press('Shift+Tab');
  await hasFocus('保存事件');
  await page.keyboard.press('Tab');
  await hasFocus('关闭');
  await page.keyboard.press('Escape');
  await hasFocus('新建日程');

  await press(page, '搜索日程');
  await page.getByPlaceholder('搜索事件和提醒').and(page.locator(':focus')).waitFor();
});

it('turns the days under the finger, and goes to a typed date', async () => {
  const page = await openSchedule(app, '13800000004');
  await page.getByText('暂无日程').first().waitFor();
  const day = page.getByRole('heading').first();
  // Over the whole width: however fast the finger is on a busy machine, it turns as many days as there are.
  const swipe = async (): Promise<void> => {
    const before = await day.textContent();
    const isTurned = async (): Promise<boolean> => {
      if ((await day.textContent()) !== before) return true;
      // A page that was drawing all the while has missed the finger.
      await drag(page, { x: 378, y: 600 }, { x: 8, y: 600 }, 200);
      return false;
    };
    await expect.poll(isTurned, { interval: 4000 }).toBe(true);
  };
  await swipe();
  await expect.poll(() => day.textContent()).toBe('3月11日');
  await press(page, '查看时间轴');
  await swipe();
  await expect.poll(() => day.textContent()).toBe('3月14日');
  await drag(page, { x: 200, y: 110 }, { x: 200, y: 420 }, 400);
  await press(page, '前往日期');
  await page.keyboard.type('20270501');
  await page.keyboard.press('Enter');
  await expect.poll(() => day.textContent()).toBe('5月1日');
});
