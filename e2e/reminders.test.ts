import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { startApp } from './app';
import { addItem, chooseDay, openItem, setTime } from './items';
import { person, press, signUp } from './signUp';

const app = startApp();

const WEDNESDAY = '2027-03-10T10:00:00+08:00';

/** The address that gives the browser's app a phone; one without a maker has no settings to walk through. */
const withPhone = (phone: object): string => `/?phone=${encodeURIComponent(JSON.stringify(phone))}`;

async function openApp(number: string): Promise<Page> {
  const page = await app.open({ at: WEDNESDAY, path: withPhone({ brand: '' }) });
  await signUp(page, app.service.inviteCode, { ...person, phone: number });
  await page.getByRole('tab', { name: '日程' }).click();
  await page.getByText('暂无日程').first().waitFor(); // nothing is saved while it loads
  return page;
}

/** The next reminders that the phone will deliver, such as "3/10 14:00 回电", alarms with "响铃". */
const nextReminders = (page: Page, count: number): Promise<string[]> =>
  page.evaluate(async (most) => {
    const { notifications, module } = window.fakePhone ?? {};
    const alarms = module?.alarms().map((alarm) => ({ ...alarm, title: `${alarm.title} 响铃` })) ?? [];
    return [...((await notifications?.scheduled()) ?? []), ...alarms]
      .sort((a, b) => a.fireAt - b.fireAt)
      .slice(0, most)
      .map(({ title, fireAt }) => {
        const date = new Date(fireAt);
        return `${date.getMonth() + 1}/${date.getDate()} ${date.toTimeString().slice(0, 5)} ${title}`;
      });
  }, count);

const expectReminders = (page: Page, reminders: string[], count = reminders.length + 1): Promise<void> =>
  expect.poll(() => nextReminders(page, count), { timeout: 20_000 }).toEqual(reminders);

it('the phone knows of every reminder as it is now', async () => {
  const page = await openApp('13800000001');
  await addItem(page, { type: '提醒', title: '给王女士回电', time: '14:00' });
  await expectReminders(page, ['3/10 14:00 给王女士回电']);

  await openItem(page, '给王女士回电');
  await press(page, '编辑提醒');
  await setTime(page, '时间', '15:00');
  await page.getByRole('switch', { name: '闹钟' }).click();
  await press(page, '保存');
  await expectReminders(page, ['3/10 15:00 给王女士回电 响铃']);

  await openItem(page, '给王女士回电');
  await press(page, '稍后提醒');
  await press(page, '明天 09:00');
  await expectReminders(page, ['3/11 09:00 给王女士回电 响铃']);

  await addItem(page, {
    type: '事件',
    title: '晨会',
    time: '11:00',
    more: async () => {
      await press(page, '重复，不重复');
      await press(page, '自定义');
      await press(page, '保存规则');
      await press(page, '完成');
    },
  });
  const first = ['3/10 10:45 晨会', '3/11 09:00 给王女士回电 响铃', '3/11 10:45 晨会', '3/12 10:45 晨会'];
  await expectReminders(page, first, 4);
  await chooseDay(page, '3月11日');
  await openItem(page, '给王女士回电');
  await press(page, '标记完成');
  await page.getByRole('button', { name: '取消标记' }).waitFor();
  await page.keyboard.press('Escape');
  await openItem(page, '晨会，11:00');
  await press(page, '删除事件');
  await page.getByRole('radio', { name: '此次及以后' }).click();
  await press(page, '删除此次及以后');
  await expectReminders(page, ['3/10 10:45 晨会']);
});

/** Lets the phone deliver a reminder now, and gives what a tap on it tells the app. */
const deliver = (page: Page, title: string): Promise<{ id: string; deliveredAt: number; data: unknown }> =>
  page.evaluate(async (wanted) => {
    const notifications = window.fakePhone?.notifications;
    const request = (await notifications?.scheduled())?.find((each) => each.title === wanted);
    if (!request) throw new Error(`Not scheduled: ${wanted}`);
    notifications?.fire(request.id);
    return { id: request.id, deliveredAt: Date.now(), data: request.data };
  }, title);

const tap = (page: Page, { id }: { id: string }, button?: string): Promise<void> =>
  page.evaluate(([reminder, action]) => window.fakePhone?.notifications.tap(reminder, action), [
    id,
    button,
  ] as const);

it('a reminder leads to its item, and its buttons do what they say, also when they start the app', async () => {
  const page = await openApp('13800000002');
  const reminders = [
    ['给王女士回电', '10:30'],
    ['买样品', '10:40'],
    ['订蛋糕', '10:50'],
  ] as const;
  for (const [title, time] of reminders) await addItem(page, { type: '提醒', title, time });
  await expectReminders(page, ['3/10 10:30 给王女士回电', '3/10 10:40 买样品', '3/10 10:50 订蛋糕']);
  const [call, samples, cake] = [
    await deliver(page, '给王女士回电'),
    await deliver(page, '买样品'),
    await deliver(page, '订蛋糕'),
  ];
  const details = (title: string) => page.getByRole('dialog').getByText(title, { exact: true }).first();
  const restart = (openedBy: object): Promise<unknown> =>
    page.goto(new URL(withPhone({ brand: '', openedBy }), app.service.address).href);

  await page.getByRole('tab', { name: '任务' }).click();
  await press(page, '问问Zolvi');
  await page.getByRole('textbox').waitFor();
  await tap(page, call);
  await details('给王女士回电').waitFor();
  // Above the chat there would be others, with a second chat.
  expect(await page.locator('[role=tablist]').count()).toBe(1);

  await restart({ ...samples, action: 'zolvi.done' });
  await details('买样品').waitFor();
  await page.getByRole('button', { name: '取消标记' }).waitFor();

  await restart({ ...call, action: 'zolvi.snooze' });
  await details('给王女士回电').waitFor();
  await expectReminders(page, ['3/10 10:50 订蛋糕', '3/10 11:00 给王女士回电']);

  await press(page, '删除提醒');
  await press(page, '删除');
  await expectReminders(page, ['3/10 10:50 订蛋糕']);
  await restart({ ...call, action: null });
  await page.getByText('提醒不可用').waitFor();
  await press(page, '知道了');
  await restart({ ...cake, action: null });
  await details('订蛋糕').waitFor();
});

it('a reminder that was tapped after the session ended opens for nobody else', async () => {
  const page = await openApp('13800000004');
  await addItem(page, { type: '提醒', title: '给王女士回电', time: '10:30' });
  await expectReminders(page, ['3/10 10:30 给王女士回电']);
  const call = await deliver(page, '给王女士回电');
  await page.evaluate(() => localStorage.setItem('secure:wrenfold_auth_cookie', '{}')); // the service knows it no more
  const openedBy = { ...call, action: null };
  await page.goto(new URL(withPhone({ brand: '', openedBy }), app.service.address).href);
  await signUp(page, app.service.inviteCode, { ...person, name: '陈晨', phone: '13800000005' });
  await page.getByText('选择同步方式').waitFor();
  expect(new URL(page.url()).pathname).toBe('/');
});

const makers: [brand: string, told: string[], pages: string[]][] = [
  ['vivo', ['允许后台高耗电', '允许自启动', '锁屏显示'], ['details', 'autostart', 'permissions']],
  ['Redmi', ['允许自启动', '锁屏显示'], ['autostart', 'details']],
  ['HONOR', ['允许自启动'], ['autostart']],
];

it('leads through the settings of each maker, until reminders can ring', async () => {
  const page = await app.open();
  await signUp(page, app.service.inviteCode, { ...person, phone: '13800000003' });
  const row = (name: string, state: string) => page.getByRole('button', { name: `${name}，${state}` });

  for (const [brand, told, pages] of makers) {
    await page.evaluate(() => localStorage.removeItem('zolvi:reminder-check:v1')); // as on a new phone
    const phone = { brand, notifications: false, battery: false };
    await page.goto(new URL(withPhone(phone), app.service.address).href);
    await row('允许通知', '未开启').click();
    await row('允许通知', '已开启').waitFor();
    await row('电池无限制', '未开启').click();
    await page.evaluate(() => {
      if (window.fakePhone) window.fakePhone.module.phone.battery = true;
      window.fakePhone?.comeBack();
    });
    await row('电池无限制', '已开启').waitFor();
    for (const name of told) {
      await row(name, '未开启').click();
      await page.evaluate(() => window.fakePhone?.comeBack());
      await press(page, '已开启');
      await row(name, '已开启').waitFor();
    }
    expect(await page.evaluate(() => window.fakePhone?.module.opened)).toEqual(['battery', ...pages]);
    await page.getByText('各项均已开启').waitFor();
    await press(page, '1 分钟后测试闹钟');
    await page.getByText('测试闹钟已设置').waitFor();
    await press(page, '完成');
    await page.getByText('今天暂无日程').waitFor();
    expect(await page.getByText('项提醒设置未开启').count()).toBe(0);
  }
});
