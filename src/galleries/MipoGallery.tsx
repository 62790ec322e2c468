/*
 * Draws the mascot in each of its activities, then three rows with buttons that replay what a
 * still picture can't show. Each row keeps its own state, and a press changes either a prop of the
 * mounted figure or its React key. A changed prop lets the same figure react, while a changed key
 * throws it away and mounts a new one that starts from the beginning.
 */
import { type PropsWithChildren, useState } from 'react';
import { View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { AgentBuddy, type AgentState, DayBuddy, MIPO_ACTIVITIES } from '@/mascot';
import { usePreferences } from '@/preferences';
import { guideColors, radii, spacing } from '@/theme';
import { Button, Text } from '@/ui';

const SIZE = 36;

/**
 * Keyed by the element type of the list that MipoGallery maps over, so the look-up by activity
 * needs no fallback.
 */
const captions: Record<(typeof MIPO_ACTIVITIES)[number], string> = {
  reading_sources: 'Reading',
  thinking: 'Thinking',
  searching: 'Schedule',
  dates: 'Dates',
  drafting: 'Drafting',
};

const Row = ({ children }: PropsWithChildren) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.lg }}>{children}</View>
);

interface ActionProps {
  label: string;
  onPress: () => void;
}

const Action = ({ label, onPress }: ActionProps) => (
  <Button secondary compact onPress={onPress}>
    {label}
  </Button>
);

/** Each call names another reply. */
const newReply = (): string => String(Date.now());

/**
 * The reply starts undefined, so the figure mounts with no completed reply; each press hands it
 * another id.
 */
const Hop = () => {
  const [reply, setReply] = useState<string>();
  return (
    <Row>
      <AgentBuddy size={SIZE} completedId={reply} sound={false} />
      <Action label="Replay ready hop" onPress={() => setReply(newReply())} />
    </Row>
  );
};

/** One figure works, another one takes its place and replies. */
const HandOver = () => {
  // Undefined means that the first figure is still at work. The button toggles between that and a
  // new reply id.
  const [reply, setReply] = useState<string>();
  // Owned by the row and given to both figures, so it outlives the swap: their keys differ, and
  // React unmounts one as it mounts the other.
  const handoff = useSharedValue<AgentState | null>(null);
  return (
    <Row>
      {reply === undefined ? (
        <AgentBuddy key="work" size={SIZE} thinking activity="reading_sources" handoff={handoff} />
      ) : (
        <AgentBuddy key="reply" size={SIZE} completedId={reply} handoff={handoff} sound={false} />
      )}
      <Action
        label={reply === undefined ? 'Reply arrives' : 'Work again'}
        onPress={() => setReply(reply === undefined ? newReply() : undefined)}
      />
    </Row>
  );
};

const Guide = () => {
  const { dark } = usePreferences();
  // Used as the key of DayBuddy; counting up from 0 to 1 remounts the figure, which replays its
  // entrance from fresh state.
  const [replay, setReplay] = useState(0);
  // Changes the pose of the mounted figure without touching its key.
  const [done, setDone] = useState(false);
  const { fill } = guideColors[dark ? 'dark' : 'light'];
  return (
    <Row>
      <View style={{ padding: spacing.md, borderRadius: radii.control, backgroundColor: fill }}>
        <DayBuddy key={replay} pose={done ? 'wink' : 'look'} toward={{ x: 0, y: -1 }} />
      </View>
      <Action
        label="Replay tip"
        onPress={() => {
          // Without this reset, a replay after Done would mount the new figure already in its
          // wink.
          setDone(false);
          setReplay(replay + 1);
        }}
      />
      <Action label="Done" onPress={() => setDone(true)} />
    </Row>
  );
};

/** All that the figure can do. */
export const MipoGallery = () => (
  <View style={{ gap: spacing.md }}>
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xl }}>
      {MIPO_ACTIVITIES.map((activity) => (
        <View key={activity} style={{ alignItems: 'center', gap: spacing.sm, paddingTop: spacing.md }}>
          <AgentBuddy size={SIZE} thinking activity={activity} />
          <Text variant="caption" tone="muted">
            {captions[activity]}
          </Text>
        </View>
      ))}
    </View>
    <Hop />
    <HandOver />
    <Guide />
  </View>
);
