export type NotificationPermission = 'granted' | 'denied' | 'undetermined';

/** A notification that the system delivers at its time, whether or not the app runs. */
export interface NotificationRequest {
  id: string;
  title: string;
  body: string;
  /** Comes back with the listed notification and with every tap on it. */
  data?: Record<string, unknown>;
  /** Names the buttons under its text. */
  category?: string;
  channel: string;
  fireAt: number;
}

/** A tap on a delivered notification, or on one of its buttons. */
export interface NotificationResponse {
  id: string;
  deliveredAt: number;
  /** The button's id; null for the notification itself. */
  action: string | null;
  data: unknown;
}

export interface NotificationCategory {
  id: string;
  /** Buttons that open the app. */
  actions: { id: string; title: string }[];
}

/** What the app asks of the system's notifications. */
export interface SystemNotifications {
  /** "undetermined" until the user was asked. */
  permission(): Promise<NotificationPermission>;
  requestPermission(): Promise<NotificationPermission>;
  /** Notifications of this channel sound, vibrate, and show on the lock screen. */
  createChannel(id: string, name: string): Promise<void>;
  registerCategory(category: NotificationCategory): Promise<void>;
  /** What waits to be delivered, also when its time has passed. */
  scheduled(): Promise<NotificationRequest[]>;
  /** Replaces a notification with the same id; one that is already due is shown at once. */
  schedule(request: NotificationRequest): Promise<void>;
  cancel(id: string): Promise<void>;
  cancelAll(): Promise<void>;
  /**
   * Brings listed notifications whose ids begin so back to life, once in each run of the app: after the user stopped
   * the app by force, the system still lists them but delivers none.
   */
  revive(prefix: string): Promise<void>;
  /** Shows notifications with their sound while the app is open, too. */
  showWhileOpen(): void;
  /** What was delivered and is still on the screen. */
  shown(): Promise<Pick<NotificationResponse, 'id' | 'deliveredAt'>[]>;
  /** Takes a delivered notification off the screen. */
  dismiss(id: string): Promise<void>;
  dismissAll(): Promise<void>;
  clearBadge(): Promise<void>;
  /** Calls the listener for every tap, until the returned function is called. */
  onResponse(listener: (response: NotificationResponse) => void): () => void;
  /** The last tap that was not forgotten; it may have started the app. */
  lastResponse(): NotificationResponse | null;
  forgetLastResponse(): void;
}
