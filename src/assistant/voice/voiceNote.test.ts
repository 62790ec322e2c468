import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Microphone, MicrophonePermission } from '@/platform/microphone';
import { voiceMime } from './voiceMime';
import { createVoiceNote, type VoiceNote } from './voiceNote';
import { voiceWaveBarCount, voiceWaveLevel } from './voiceWaveShape';

interface FakePhone {
  permission: MicrophonePermission;
  /** What its user says when asked for the microphone. */
  answer: boolean;
  asked: number;
  /** Whether its sound is set for recording. */
  recordingMode: boolean;
  recorders: number;
  /** The sound files that lie on it. */
  files: Set<string>;
  elapsed: number;
  sent: string[];
  transcribe(audio: string): Promise<string>;
  toBackground(): void;
}

/** The service hears "明天去看张阿姨" in everything. */
const phone: FakePhone = {
  permission: { granted: true, status: 'granted', canAskAgain: true },
  answer: true,
  asked: 0,
  recordingMode: false,
  recorders: 0,
  files: new Set(),
  elapsed: 0,
  sent: [],
  transcribe: async () => '明天去看张阿姨',
  toBackground: () => undefined,
};
const first = { ...phone };

const microphone: Microphone = {
  getRecordingPermissionsAsync: async () => phone.permission,
  async requestRecordingPermissionsAsync() {
    phone.asked++;
    return { ...phone.permission, granted: phone.answer, status: phone.answer ? 'granted' : 'denied' };
  },
  async setRecording(allowed) {
    phone.recordingMode = allowed;
  },
  createRecorder() {
    phone.recorders++;
    return {
      uri: 'file:///note.aac',
      prepareToRecordAsync: async () => void phone.files.add('file:///note.aac'),
      record: () => undefined,
      stop: async () => undefined,
      getStatus: () => ({
        canRecord: true,
        isRecording: true,
        durationMillis: phone.elapsed,
        mediaServicesDidReset: false,
        metering: -20,
        url: null,
      }),
      release: () => {
        phone.recorders--;
      },
    };
  },
};

let note: VoiceNote;
let close: () => void;
let texts: string[];
const screen = (active: boolean) => ({
  active,
  onText: (text: string) => texts.push(text),
  failureText: (error: unknown) => `${error}`,
});

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(phone, first, { sent: [], files: new Set() });
  texts = [];
  note = createVoiceNote({
    openMicrophone: async () => microphone,
    read: async (uri) => (phone.files.has(uri) ? `data of ${uri}` : 'nothing'),
    discard: (uri) => phone.files.delete(uri),
    transcribe: (audio, locale) => {
      phone.sent.push(`${audio}, ${locale}`);
      return phone.transcribe(audio);
    },
    watchForeground(listener) {
      phone.toBackground = () => listener(false);
      return () => undefined;
    },
  });
  note.follow(screen(true));
  close = note.open();
});

afterEach(() => {
  close();
  vi.useRealTimers();
});

/** Records until the clock of the recorder shows so many milliseconds. */
async function record(milliseconds: number): Promise<void> {
  await note.start();
  phone.elapsed = milliseconds;
  await vi.advanceTimersByTimeAsync(150);
}

const isOver = () => {
  expect(note.snapshot().phase).toBe('idle');
  expect(phone).toMatchObject({ recordingMode: false, recorders: 0, files: new Set() });
};

it.each<[string, () => unknown]>([
  ['the button', () => note.finish()],
  ['turning to another screen', () => note.follow(screen(false))],
  ['the app in the background', () => phone.toBackground()],
  ['all of them at once', () => [note.finish(), note.follow(screen(false)), phone.toBackground()]],
])('a recording ended by %s becomes text once', async (_, end) => {
  await record(5000);
  expect(note.snapshot()).toMatchObject({ phase: 'recording', elapsed: 5000, metering: -20 });
  end();
  await vi.runAllTimersAsync();
  expect(phone.sent).toEqual(['data of file:///note.aac, zh-CN']);
  expect(texts).toEqual(['明天去看张阿姨']);
  isOver();
});

it('ends by itself after two minutes', async () => {
  await record(119_999);
  expect(texts).toEqual([]);
  phone.elapsed = 120_000;
  await vi.advanceTimersByTimeAsync(150);
  expect(texts).toHaveLength(1);
  isOver();
});

it('sends nothing that was cancelled or too short', async () => {
  await record(5000);
  await note.cancel();
  expect(note.snapshot().error).toBe('');
  isOver();
  await record(700);
  await note.finish();
  expect(note.snapshot().error).toBe('录音太短，请再说一次。');
  isOver();
  note.clearError();
  expect(note.snapshot().error).toBe('');
  expect(phone.sent).toEqual([]);
});

it('asks for the microphone once, and says what to do without it', async () => {
  phone.permission = { granted: false, status: 'undetermined', canAskAgain: true };
  phone.answer = false;
  await note.start();
  expect(note.snapshot()).toMatchObject({ phase: 'idle', denied: true });
  phone.permission = { granted: false, status: 'denied', canAskAgain: false };
  await note.start();
  expect(note.snapshot().error).toBe('请在系统设置中允许Zolvi使用麦克风，或直接输入文字。');
  expect(phone.asked).toBe(1);
});

it('tells of a failure, and of nothing once the screen is gone', async () => {
  phone.transcribe = () => Promise.reject('没有网络');
  await record(5000);
  await note.finish();
  expect(note.snapshot().error).toBe('没有网络');
  isOver();

  let reply = (_text: string): void => undefined;
  phone.transcribe = () =>
    new Promise((resolve) => {
      reply = resolve;
    });
  await record(5000);
  const finished = note.finish();
  await vi.advanceTimersByTimeAsync(0);
  close();
  reply('太晚了');
  await finished;
  expect(texts).toEqual([]);
  expect(phone).toMatchObject({ recordingMode: false, recorders: 0, files: new Set() });
});

it.each([
  ['file:///a/NOTE.WAV?x=1', 'audio/wav'],
  ['file:///a/note.aac', 'audio/aac'],
  ['file:///a/note.m4a', 'audio/mp4'],
])('%s is %s', (uri, kind) => {
  expect(voiceMime(uri)).toBe(kind);
});

it('draws as many bars as fit, as high as it is loud', () => {
  expect([0, 300, 800].map(voiceWaveBarCount)).toEqual([1, 43, 100]);
  expect([undefined, Number.NaN, -60, -27.5, -11, 3].map(voiceWaveLevel)).toEqual([
    0.12, 0.12, 0.12, 0.5, 0.8, 1,
  ]);
});
