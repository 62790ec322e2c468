import { afterAll, beforeAll, expect, it } from 'vitest';
import { formatMinute, type ScheduleItem } from '@/core';
import type { B2Change, B2Conversation } from '@/data/schemas';
import { zolviTexts } from '@/i18n/catalog/zolvi';
import { addFollowUp, createCustomer } from '../../customers/customerBook';
import { openServiceInProcess } from '../../inProcess';
import { batchOf, dayOf, eventOf, newDevice, upsert } from '../../sync/testDevice';
import { newChat, WROTE_AT } from '../testChat';

const service = openServiceInProcess({ now: () => new Date(WROTE_AT) });
const user = service.signUp();
afterAll(() => service.close());

const appointment = (id: string, title: string, date: string, startMinute: number, values = {}) =>
  upsert(eventOf(id, { title, date, startMinute, reminders: [], timeZone: 'Asia/Shanghai', ...values }));

/** A shop owner's week from a Wednesday afternoon on, and her customers, last seen a month ago. */
beforeAll(async () => {
  const lastMonth = {
    database: service.database,
    userId: user.userId,
    now: new Date('2026-11-20T08:00:00Z'),
  };
  for (const name of ['张阿姨', '李姐', '王总', '陈姐']) {
    const { id } = createCustomer(lastMonth, { name, phone: '13800000000' });
    addFollowUp(lastMonth, id, { text: '来过店里', source: 'typed' });
  }
  const weekly = { repeat: { frequency: 'weekly', interval: 1, weekdays: [4] } };
  await newDevice(service, user).push(
    batchOf(
      appointment('meeting', '例会', '2026-12-24', 600),
      appointment('visit', '和老周开会', '2026-12-24', 900),
      appointment('training', '店里培训', '2026-12-25', 840, { duration: 120 }),
      upsert(dayOf('birthday', { title: '女儿生日', targetDate: '2027-01-07' })),
      appointment('hair', '李姐烫头', '2026-12-26', 1020),
      appointment('yoga', '瑜伽课', '2026-12-17', 1140, weekly),
    ),
  );
});

const itemText = ({ title, date, startMinute, duration, allDay, itemType, repeat }: ScheduleItem): string => {
  const length = itemType === 'event' && duration !== 60 ? ` ${allDay ? duration / 1440 : duration}` : '';
  const until = repeat.until ? ` 到 ${repeat.until.slice(5)}` : '';
  const repeats = repeat.frequency === 'none' ? '' : ` ${repeat.frequency}${until}`;
  return `${title} ${date.slice(5)} ${allDay ? '全天' : formatMinute(startMinute)}${length}${repeats}`;
};

const changeText = ({
  action,
  kind,
  beforeEvent,
  afterEvent,
  afterCustomer,
  afterDay,
  followUp,
  linkedTo,
  blocked,
}: B2Change) => {
  if (blocked) return '选择';
  if (linkedTo) return `提醒 ${formatMinute(afterEvent?.startMinute ?? 0)}`;
  if (afterCustomer)
    return `客户 ${afterCustomer.name}${afterCustomer.stage ? ` ${afterCustomer.stage}` : ''}`;
  if (followUp) return `记录 ${followUp.customerName} ${followUp.text}`;
  if (afterDay) return `倒数 ${afterDay.title} ${afterDay.targetDate}`;
  const word =
    action === 'create' ? (kind === 'reminder' ? '提醒我' : '新建') : action === 'update' ? '改为' : '取消';
  const item = afterEvent ?? beforeEvent;
  return item ? `${word} ${itemText(item)}` : word;
};

/** What came out: the changes that are proposed, else what was said. */
const outcomeOf = ({ proposal, turns }: B2Conversation): string =>
  proposal?.changes.map(changeText).join('；') ?? turns.at(-1)?.text ?? '';

const say = async (...texts: string[]): Promise<B2Conversation> => {
  const chat = newChat(service, user);
  let conversation = await chat.say(texts[0] ?? '');
  for (const text of texts.slice(1)) conversation = await chat.say(text);
  return conversation;
};

const example = (name: string): string => zolviTexts[`zolvi.chat.example.${name}`] ?? '';

const sentences: [text: string, outcome: string][] = [
  [example('record'), '记录 张阿姨 拜访了张阿姨，她对养生课感兴趣；提醒我 给张阿姨打电话 12-29 10:00'],
  [example('schedule'), '新建 给李阿姨送样品 12-28 15:00；提醒 14:30'],
  [example('query'), '有 4 位客户超过 2 周没有联系。'],
  ['明天有什么安排', '明天有 3 项安排。'],
  ['帮我看下下周二的日程', '12月29日周二没有安排。'],
  ['明天下午哪些时间有空', '明天有空：13:00–15:00、16:00–18:00。'],
  ['把明天的例会改到后天下午4点', '改为 例会 12-25 16:00'],
  ['取消明天的例会', '取消 例会 12-24 10:00'],
  ['明天下午找个时间见李姐', '“见李姐”可以安排在这些时间，请选择。'],
  ['记住张阿姨不吃辣，喜欢喝茶', '已记住：张阿姨不吃辣，喜欢喝茶'],
  ['你记住了什么', '我记住了这些：\n张阿姨不吃辣，喜欢喝茶'],
  ['忘记张阿姨不吃辣', '已忘记：张阿姨不吃辣，喜欢喝茶'],

  ['提醒我明天早上八点去银行', '提醒我 去银行 12-24 08:00'],
  ['记得周五交房租', '提醒我 交房租 12-25 09:00'],
  ['半小时后叫我关火', '提醒我 关火 12-23 16:30'],
  ['8点提醒我收衣服', '提醒我 收衣服 12-23 20:00'],
  ['下周二之前把货款打给厂家', '提醒我 把货款打给厂家 12-29 09:00'],
  ['下个月5号去杭州进货，三天', '新建 去杭州进货 01-05 全天 3'],
  ['下周一到周三去广州看货', '新建 去广州看货 12-28 全天 3'],
  ['两周后的周三和王总吃饭', '新建 和王总吃饭 01-06 全天 1'],
  ['后天上午九点一刻到十点半面试店员', '新建 面试店员 12-25 09:15 75'],
  ['今晚十二点半的飞机', '新建 飞机 12-24 00:30'],
  ['明天10点开会下午3点去银行', '新建 开会 12-24 10:00；新建 去银行 12-24 15:00'],
  ['明晚8点直播，提前10分钟提醒我，大概两个小时', '新建 直播 12-24 20:00 120；提醒 19:50'],
  ['每周二和周四晚上7点上课', '新建 上课 12-24 19:00 weekly'],
  ['每月15号提醒我交水电费', '提醒我 交水电费 01-15 09:00 monthly'],
  ['约了陈姐后天三点来做脸', '新建 陈姐来做脸 12-25 15:00'],
  ['帮我约一下小美，周五下午染发', '新建 约小美染发 12-25 14:00'],
  ['今晚八点直播，八点前半小时提醒', '新建 直播 12-23 20:00；提醒 19:30'],
  ['明天早上9点半开早会到10点', '新建 开早会 12-24 09:30 30'],
  ['早上跑步 每天6:30', '新建 早上跑步 12-24 06:30 daily'],
  ['明天8点晚上聚餐', '新建 聚餐 12-24 20:00'],
  ['星期天早上8点半团课，每周都有', '新建 团课 12-27 08:30 weekly'],
  ['下周一到周五每天上午9点早会', '新建 早会 12-28 09:00 daily 到 01-01'],
  ['后天和周六去进货', '新建 去进货 12-25 全天 1；新建 去进货 12-26 全天 1'],
  ['明天到大后天去广州看货', '新建 去广州看货 12-24 全天 3'],

  ['王总今天来店里买了两盒面膜，说下个月再来', '记录 王总 王总今天来店里买了两盒面膜，说下个月再来'],
  ['今天见了新客户周姐，做美甲的', '客户 周姐；记录 周姐 见了新客户周姐，做美甲的'],
  ['陈姐想要蓝色那款，周四给她留货', '记录 陈姐 陈姐想要蓝色那款；提醒我 给陈姐留货 12-24 09:00'],
  ['昨天陈姐来烫头，花了380，下个月提醒我回访', '记录 陈姐 陈姐来烫头，花了380；提醒我 回访陈姐 01-01 09:00'],
  ['李姐生日5月20号，记得提前一周订花', '记录 李姐 李姐生日5月20号；提醒我 订花 05-13 09:00'],
  ['新客户孙倩，做美甲的', '客户 孙倩；记录 孙倩 做美甲的'],
  ['帮我把李姐标记成已成交', '客户 李姐 closed'],
  ['陈姐多久没来了', '陈姐：电话 13800000000，上次联系：11月20日周五。\n最近的跟进：来过店里'],
  ['李姐电话多少', '李姐：电话 13800000000，上次联系：11月20日周五。\n最近的跟进：来过店里'],

  ['周五的培训提前半小时', '改为 店里培训 12-25 13:30 120'],
  ['三点的会推迟到四点', '改为 和老周开会 12-24 16:00'],
  ['把周四的瑜伽课挪到周五晚上', '改为 瑜伽课 12-25 19:00 weekly'],
  ['明天上午的事都取消', '取消 例会 12-24 10:00'],
  ['明天的会不开了', '选择'],
  ['明天的瑜伽课取消，改到后天同一时间', '改为 瑜伽课 12-25 19:00 weekly'],
  ['李姐的预约取消掉', '取消 李姐烫头 12-26 17:00'],
  ['明天我请假，所有的课都取消', '新建 我请假 12-24 全天 1；取消 瑜伽课 12-24 19:00 weekly'],
  ['取消明天所有会议', '取消 例会 12-24 10:00；取消 和老周开会 12-24 15:00'],
  ['以后的瑜伽课都不上了', '取消 瑜伽课 12-24 19:00 weekly'],
  ['例会提前半小时提醒我', '提醒我 例会 12-24 09:30'],
  ['加个倒数日：女儿高考，6月7号', '倒数 女儿高考 2027-06-07'],
  ['离女儿生日还有几天', '“女儿生日”：15 天后'],
  ['瑜伽课是几点', '“瑜伽课”在明天 19:00。'],

  ['春节前给老客户寄礼盒', '“春节前给老客户寄礼盒”安排在什么时候？请告诉我日期和时间。'],
  ['给张阿姨发个微信', '“给张阿姨发个微信”安排在什么时候？请告诉我日期和时间。'],
  ['取消明天的聚餐', '未找到“聚餐”。请告诉我标题或日期。'],
  ['删除所有日程', '是哪条日程？请告诉我标题或日期。'],
  ['删掉李姐', '客户不能在这里删除，请打开客户页面。'],
  ['明天不用去店里了', '未找到“店里”。请告诉我标题或日期。'],
  ['不要取消明天的例会', '“不要取消明天的例会”我没看懂。'],
  ['2月30号开会', '“2月30号开会”安排在什么时候？请告诉我日期和时间。'],
  ['明天10点和下午2点都有会', '“明天10点和下午2点都有会”我没看懂。'],
  ['今天天气怎么样', '“今天天气怎么样”我没看懂。'],
  ['帮我写一首诗', '“帮我写一首诗”我没看懂。'],
  ['谢谢', '不客气。'],
];

it.each(sentences)('%s', async (text, outcome) => {
  const said = outcomeOf(await say(text));
  expect(said.replace(/可以这样说：.*/, '')).toBe(outcome);
});

it.each<[string[], string]>([
  [['提醒我给王总回电话', '明天下午3点'], '提醒我 给王总回电话 12-24 15:00'],
  [['明天下午两点去银行', '改成四点'], '新建 去银行 12-24 16:00'],
  [['明天下午两点去银行', '不对，是后天'], '新建 去银行 12-25 14:00'],
  [['明天下午两点去银行', '把去银行取消'], '“去银行”已撤回。'],
  [['明天下午两点去银行', '再提前半小时提醒我'], '新建 去银行 12-24 14:00；提醒 13:30'],
  [['明天下午两点去银行', '还是算了吧'], '待保存的改动已撤回。'],
  [['把明天的例会改到下午4点', '例会还是改到下午5点吧'], '改为 例会 12-24 17:00'],
])('understands what refers to what was said before: %s', async (texts, outcome) => {
  expect(outcomeOf(await say(...texts))).toBe(outcome);
});

it('puts a chosen time into the schedule', async () => {
  const chat = newChat(service, user);
  const offered = await chat.say('明天下午找个时间见李姐，一个半小时');
  const turn = offered.turns.at(-1);
  const choice = turn?.blocks.find(({ type }) => type === 'choice');
  expect(choice).toMatchObject({
    options: [{ slot: { start: 780, end: 870 } }, { slot: { start: 960, end: 1050 } }],
  });
  const answered = await chat.say('明天 · 16:00–17:30', {
    choice: { turnId: turn?.id ?? '', optionId: '2' },
  });
  expect(answered.turns[1]?.blocks).toContainEqual({ ...choice, selected: '2' });
  expect(outcomeOf(answered)).toBe('新建 见李姐 12-24 16:00 90');
});
