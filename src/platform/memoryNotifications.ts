import type { NotificationRequest, NotificationResponse, SystemNotifications } from './notificationContract';

type Rights = Pick<SystemNotifications, 'permission' | 'requestPermission'>;

export interface MemoryNotifications extends SystemNotifications {
  /** Delivers a scheduled notification now. */
  fire(id: string): void;
  /** Taps a delivered notification, or one of its buttons; it stays delivered until it is dismissed. */
  tap(id: string, action?: string): void;
  /** What was delivered and not dismissed. */
  delivered(): NotificationRequest[];
  /** Lets scheduling fail for these ids. */
  refuse(isRefused: (id: string) => boolean): void;
}

interface Options extends Rights {
  /** Called for each notification that is delivered. */
  show?: (request: NotificationRequest) => void;
  /** The tap that started the app. */
  openedBy?: NotificationResponse | null;
  now?: () => number;
}

/** Notifications that last as long as the page or test that made them. */
export function createMemoryNotifications(options: Options): MemoryNotifications {
  const { permission, requestPermission, show, now = Date.now } = options;
  const scheduled = new Map<string, NotificationRequest>();
  const delivered = new Map<string, { request: NotificationRequest; at: number }>();
  const listeners = new Set<(response: NotificationResponse) => void>();
  let last = options.openedBy ?? null;
  let isRefused = (_: string): boolean => false;

  const deliver = (request: NotificationRequest): void => {
    delivered.set(request.id, { request, at: now() });
    show?.(request);
  };

  return {
    permission,
    requestPermission,
    createChannel: async () => undefined,
    registerCategory: async () => undefined,
    scheduled: async () => [...scheduled.values()],
    async schedule(request) {
      if (isRefused(request.id)) throw new Error(`Refused: ${request.id}`);
      scheduled.delete(request.id);
      if (request.fireAt > now()) scheduled.set(request.id, request);
      else deliver(request);
    },
    async cancel(id) {
      scheduled.delete(id);
    },
    cancelAll: async () => scheduled.clear(),
    revive: async () => undefined,
    showWhileOpen: () => undefined,
    shown: async () => [...delivered].map(([id, { at }]) => ({ id, deliveredAt: at })),
    async dismiss(id) {
      delivered.delete(id);
    },
    dismissAll: async () => delivered.clear(),
    clearBadge: async () => undefined,
    onResponse(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    lastResponse: () => last,
    forgetLastResponse() {
      last = null;
    },

    fire(id) {
      const request = scheduled.get(id);
      if (!request) throw new Error(`Nothing is scheduled as ${id}.`);
      scheduled.delete(id);
      deliver(request);
    },
    tap(id, action) {
      const shown = delivered.get(id);
      if (!shown) throw new Error(`Nothing was delivered as ${id}.`);
      last = { id, deliveredAt: shown.at, action: action ?? null, data: shown.request.data };
      for (const listener of [...listeners]) listener(last);
    },
    delivered: () => [...delivered.values()].map(({ request }) => request),
    refuse(next) {
      isRefused = next;
    },
  };
}
