import type { MessageCatalog } from '@/core/texts/translator';

export const reminderCheckTexts = {
  'reminderCheck.title': '提醒保障检查',
  'reminderCheck.body': '请开启以下各项，锁屏或关闭Zolvi后提醒才能准时响起。',
  'reminderCheck.unavailable': '此设备无法检查，请在安卓手机上的Zolvi中打开此页面。',
  'reminderCheck.done': '完成',
  'reminderCheck.state.on': '已开启',
  'reminderCheck.state.open': '未开启',
  'reminderCheck.item.notifications': '允许通知',
  'reminderCheck.item.exactAlarm': '准时提醒',
  'reminderCheck.item.fullScreen': '锁屏响铃',
  'reminderCheck.item.battery': '电池无限制',
  'reminderCheck.item.backgroundPower': '允许后台高耗电',
  'reminderCheck.item.autostart': '允许自启动',
  'reminderCheck.item.lockScreen': '锁屏显示',
  'reminderCheck.item.notifications.body': '未允许通知时，提醒无法显示。',
  'reminderCheck.item.exactAlarm.body': '在“闹钟和提醒”中允许Zolvi，提醒才能准时。',
  'reminderCheck.item.fullScreen.body': '在系统设置中允许“全屏通知”，闹钟才能在锁屏时亮屏响铃。',
  'reminderCheck.item.battery.body': '选择“允许”或“无限制”，避免省电时停止提醒。',
  'reminderCheck.item.backgroundPower.body':
    '在应用信息的“电量 → 后台耗电管理”中选择“允许后台高耗电”，锁屏后提醒才能准时响起。',
  'reminderCheck.item.autostart.body':
    '{brand, select, huawei {在“应用启动管理”中允许Zolvi自启动，关闭Zolvi后提醒才能准时响起。} honor {在“应用启动管理”中允许Zolvi自启动，关闭Zolvi后提醒才能准时响起。} other {开启Zolvi的“自启动”，关闭Zolvi后提醒才能准时响起。}}',
  'reminderCheck.item.lockScreen.body':
    '{brand, select, vivo {开启“锁屏显示”和“后台弹出界面”，锁屏时才能显示响铃页面。} other {在应用信息的“其他权限”中，开启“锁屏显示”和“后台弹出界面”。}}',
  'reminderCheck.ask.title':
    '{item, select, autostart {已开启自启动？} backgroundPower {已允许后台高耗电？} other {已开启锁屏显示？}}',
  'reminderCheck.ask.body': 'Zolvi无法检测此项，请确认是否已开启。',
  'reminderCheck.ask.yes': '已开启',
  'reminderCheck.ask.no': '未开启',
  'reminderCheck.test.title': '测试提醒',
  'reminderCheck.test.body': '各项均已开启。点击下方按钮后锁屏，或从最近任务中关闭Zolvi，等待 1 分钟。',
  'reminderCheck.test.notDone': '部分设置未开启，测试提醒可能不会响起。',
  'reminderCheck.test.notification': '1 分钟后测试通知',
  'reminderCheck.test.alarm': '1 分钟后测试闹钟',
  'reminderCheck.test.alarmTitle': 'Zolvi测试闹钟',
  'reminderCheck.test.scheduled':
    '{kind, select, alarm {测试闹钟} other {测试通知}}已设置，将在 1 分钟后响起。如未响起，请返回检查未开启的设置。',
  'reminderCheck.error.open': '无法打开此设置，请前往手机“设置 → 应用 → Zolvi”手动开启。',
} as const satisfies MessageCatalog;
