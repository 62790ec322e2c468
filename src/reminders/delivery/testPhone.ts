import type { Random } from '@/core/rules/testRules';
import { createFakeReminderModule, plainPhone } from '@/platform/fakeReminderModule';
import type { NotificationRequest, SystemNotifications } from '@/platform/notificationContract';
import type { StandingReminder } from '@/platform/reminderContract';
import { createRevival } from '@/platform/reviveNotifications';
import { createDeviceAlarms } from '../alarms/deviceAlarms';
import { createDelivery } from './delivery';

/** How late a phone may deliver without the right to be exact. */
export const DELAY_MS = 9 * 60_000;

interface Listed {
  request: NotificationRequest;
  /** False once a force stop has left it in the list alone. */
  alive: boolean;
}

/** A phone over days, on which the app is opened, killed and refused things. */
export function createTestPhone(random: Random, start: number) {
  const { below } = random;
  let now = start;
  let isExact = true;
  /** One of so many calls goes wrong; none when 0. */
  let trouble = 0;
  let callsLeft = Number.POSITIVE_INFINITY;
  /** What the system never takes, by id. */
  let refused = (_: string): boolean => false;
  const listed = new Map<string, Listed>();
  const module = createFakeReminderModule({ ...plainPhone }, () => now);
  /** The notifications that were shown. */
  const shown: StandingReminder[] = [];
  /** Those that nobody has cleared away, by id, with the time of their delivery. */
  const onScreen = new Map<string, number>();
  let mostOnScreen = Number.POSITIVE_INFINITY;

  /** As Android does it: what finds no room is dropped. */
  const present = (request: NotificationRequest): void => {
    if (onScreen.size >= mostOnScreen && !onScreen.has(request.id)) return;
    onScreen.set(request.id, now);
    shown.push(request);
  };

  const passTime = (milliseconds: number): void => {
    now += milliseconds;
    module.alarms(); // lets those ring that are due
    for (const [id, { request, alive }] of listed) {
      if (!alive || request.fireAt + (isExact ? 0 : DELAY_MS) > now) continue;
      listed.delete(id);
      present(request);
    }
  };

  /** The app's calls in one run of it: any may be refused, before or after it took effect, or be its last. */
  const callsUntil =
    (end: () => void) =>
    <Args extends unknown[], Result>(call: (...args: Args) => Promise<Result>) =>
    async (...args: Args): Promise<Result> => {
      const luck = trouble > 0 ? below(trouble * 4) : -1;
      passTime(below(9));
      if (luck === 0) throw new Error('refused');
      if (luck === 1 || callsLeft-- <= 0) {
        end();
        return new Promise(() => undefined);
      }
      const result = await call(...args);
      if (luck === 2) throw new Error('failed afterwards');
      if (luck === 3) {
        end();
        return new Promise(() => undefined);
      }
      return result;
    };

  function startApp(end: () => void) {
    const troubled = callsUntil(end);
    const permission = troubled(async () => (module.phone.notifications ? 'granted' : 'denied'));
    const show = troubled(async (request: NotificationRequest) => present(request));
    const schedule = troubled(async (request: NotificationRequest) => {
      if (refused(request.id)) throw new Error('refused');
      if (request.fireAt > now) listed.set(request.id, { request, alive: true });
      else present(request);
    });
    const cancel = troubled(async (id: string) => void listed.delete(id));
    const scheduled = troubled(async () => [...listed.values()].map(({ request }) => request));
    const nothing = troubled(async () => undefined);
    const notifications: SystemNotifications = {
      permission,
      requestPermission: permission,
      createChannel: nothing,
      registerCategory: nothing,
      scheduled,
      cancel,
      cancelAll: nothing,
      ...createRevival({ scheduled, schedule, show, cancel }, () => now),
      showWhileOpen: () => undefined,
      shown: troubled(async () => [...onScreen].map(([id, deliveredAt]) => ({ id, deliveredAt }))),
      dismiss: troubled(async (id: string) => void onScreen.delete(id)),
      dismissAll: nothing,
      clearBadge: nothing,
      onResponse: () => () => undefined,
      lastResponse: () => null,
      forgetLastResponse: () => undefined,
    };
    const alarms = createDeviceAlarms({
      ...module,
      permission: troubled(module.permission),
      reconcile: troubled(module.reconcile),
    });
    return createDelivery(notifications, alarms, () => now);
  }

  return {
    /** The rights that the user gives and takes. */
    user: module.phone,
    /** The alarms' operations that fail. */
    failing: module.failing,
    now: () => now,
    passTime,
    startApp,
    /** What rang or was shown, with the time for which it was set. */
    heard: (): StandingReminder[] => [...module.rung(), ...shown],
    setTrouble(next: number): void {
      trouble = next;
    },
    /** The app ends after so many calls. */
    endAfter(calls: number): void {
      callsLeft = calls;
    },
    /** The user clears nothing away, and the phone shows no more than so many. */
    limitScreen(most: number): void {
      mostOnScreen = most;
    },
    setExact(next: boolean): void {
      isExact = next;
    },
    refuse(next: (id: string) => boolean): void {
      refused = next;
    },
    /** The phone is off for a while, and its user unlocks it at once. */
    restart(off: number): void {
      now += off;
      for (const { request } of [...listed.values()].filter(({ request }) => request.fireAt <= now)) {
        listed.delete(request.id);
        if (module.remembered().some(({ id, fireAt }) => id === request.id && fireAt === request.fireAt)) {
          present(request);
        }
      }
    },
    /** The alarms that ring or were snoozed. */
    ringing: module.ringing,
    /** What will ring or be shown. */
    inForce: (): StandingReminder[] => [
      ...module.alarms(),
      ...[...listed.values()].flatMap(({ request, alive }) => (alive ? request : [])),
    ],
    /** The user stops the app in the settings: the system drops every alarm, but still lists the notifications. */
    async forceStop(): Promise<void> {
      for (const entry of listed.values()) entry.alive = false;
      await module.clear();
    },
  };
}
