import { t } from '@/i18n';
import type { Microphone, SoundRecorder } from '@/platform/microphone';
import { createPublished, type Readable } from '@/state';
import {
  createVoiceRecordingSession,
  getVoiceRecordingPermission,
  type VoiceRecordingSession,
} from './recordingSession';

export const VOICE_LIMIT_MS = 120_000;
const SHORTEST_MS = 800;
const SAMPLE_MS = 150;
const LOCALE = 'zh-CN';

export interface VoiceNoteState {
  phase: 'idle' | 'starting' | 'recording' | 'transcribing';
  error: string;
  /** The user keeps the microphone from the app. */
  denied: boolean;
  /** The recorded time in milliseconds. */
  elapsed: number;
  /** How loud it is, in decibels below the loudest. */
  metering?: number;
}

/** What the screen around a voice note tells it at any time. */
export interface VoiceNoteHost {
  /** Recording ends once the user has turned to something else. */
  active: boolean;
  onText(text: string): void;
  /** Why speech did not become text. */
  failureText(error: unknown): string;
}

export interface VoiceNoteDependencies {
  openMicrophone(): Promise<Microphone>;
  /** The recorded file as a data URL. */
  read(uri: string): Promise<string>;
  transcribe(audioDataUrl: string, locale: string): Promise<string>;
  /** Deletes the recorded file, which the recorder leaves behind. */
  discard(uri: string): void;
  watchForeground(listener: (active: boolean) => void): () => void;
}

export interface VoiceNote extends Readable<VoiceNoteState> {
  follow(host: VoiceNoteHost): void;
  /** Until the returned function is called the note can be used; after it nothing more is heard of it. */
  open(): () => void;
  start(): Promise<void>;
  finish(): Promise<void>;
  cancel(): Promise<void>;
  clearError(): void;
}

const silent: VoiceNoteState = { phase: 'idle', error: '', denied: false, elapsed: 0 };

interface Recording {
  recorder: SoundRecorder;
  session: VoiceRecordingSession;
}

/** Speech that becomes text: recorded once, sent once, then forgotten. */
export function createVoiceNote(dependencies: VoiceNoteDependencies): VoiceNote {
  const state = createPublished(silent);
  let host: VoiceNoteHost = { active: false, onText: () => undefined, failureText: String };
  let isOpen = false;
  let isBusy = false;
  let recording: Recording | null = null;
  let sampler: ReturnType<typeof setInterval> | undefined;

  const set = (change: Partial<VoiceNoteState>): void => {
    if (isOpen) state.set({ ...state.snapshot(), ...change });
  };

  const letGo = (): void => {
    clearInterval(sampler);
    const held = recording;
    recording = null;
    void held?.session.dispose().then(() => {
      const { uri } = held.recorder;
      held.recorder.release();
      if (uri) dependencies.discard(uri);
    });
  };

  /** Start, finish and cancel never meet: whoever comes second is left out. */
  const alone = async (work: () => Promise<void>): Promise<void> => {
    isBusy = true;
    try {
      await work();
    } finally {
      isBusy = false;
    }
  };

  const sample = (): void => {
    if (!recording?.session.isRecording) return;
    const { durationMillis, metering } = recording.recorder.getStatus();
    set({ elapsed: durationMillis, metering });
    if (durationMillis >= VOICE_LIMIT_MS) void finish();
  };

  const begin = async (): Promise<Partial<VoiceNoteState>> => {
    const microphone = await dependencies.openMicrophone();
    const { granted } = await getVoiceRecordingPermission(microphone);
    if (!isOpen || !host.active) return {};
    if (!granted) return { error: t('zolvi.voice.denied'), denied: true };
    const recorder = microphone.createRecorder();
    const session = createVoiceRecordingSession(
      recorder,
      microphone.setRecording,
      () => isOpen && host.active,
    );
    recording = { recorder, session };
    if (!(await session.start())) return {};
    sampler = setInterval(sample, SAMPLE_MS);
    return { phase: 'recording' };
  };

  const start = async (): Promise<void> => {
    if (isBusy || !isOpen || state.snapshot().phase !== 'idle') return;
    await alone(async () => {
      set({ ...silent, phase: 'starting', metering: undefined });
      const next = await begin().catch(() => ({ error: t('zolvi.voice.unavailable') }));
      set({ phase: 'idle', ...next });
      if (state.snapshot().phase !== 'recording') letGo();
    });
  };

  /** The text of what was recorded, or why there is none. */
  const transcribed = async (uri: string): Promise<{ text: string } | { error: string }> => {
    try {
      const audio = await dependencies.read(uri);
      return { text: isOpen ? await dependencies.transcribe(audio, LOCALE) : '' };
    } catch (error) {
      return { error: host.failureText(error) };
    }
  };

  async function finish(): Promise<void> {
    const session = recording?.session;
    if (isBusy || !session?.isRecording) return;
    const { elapsed } = state.snapshot();
    await alone(async () => {
      const uri = await session.stop().catch(() => null);
      if (!isOpen) return;
      if (uri === null || elapsed < SHORTEST_MS) {
        letGo();
        set({ phase: 'idle', error: t('zolvi.voice.tooShort') });
        return;
      }
      set({ phase: 'transcribing' });
      const result = await transcribed(uri);
      letGo();
      if (isOpen && 'text' in result) host.onText(result.text);
      set({ phase: 'idle', error: 'error' in result ? result.error : '' });
    });
  }

  return {
    snapshot: state.snapshot,
    subscribe: state.subscribe,
    start,
    finish,
    async cancel() {
      const session = recording?.session;
      if (isBusy || !session?.isRecording) return;
      await alone(async () => {
        await session.stop().catch(() => null);
        letGo();
        set({ phase: 'idle' });
      });
    },
    clearError() {
      const { error, denied } = state.snapshot();
      if (error || denied) set({ error: '', denied: false });
    },
    follow(next) {
      host = next;
      if (!next.active) void finish();
    },
    open() {
      isOpen = true;
      const stopWatching = dependencies.watchForeground((active) => {
        if (!active) void finish();
      });
      return () => {
        isOpen = false;
        stopWatching();
        letGo();
      };
    },
  };
}
