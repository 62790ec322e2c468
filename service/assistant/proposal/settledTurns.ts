import type { B2Block, B2Turn } from '@/data/schemas';

type ChangeState = 'saved' | 'withdrawn';

/** The turns with what has become of the changes that they show, by the changes' ids. */
export function settledTurns(turns: readonly B2Turn[], states: ReadonlyMap<string, ChangeState>): B2Turn[] {
  const settled = <T extends { id: string; state?: ChangeState }>(entry: T): T => {
    const state = states.get(entry.id);
    return state ? { ...entry, state } : entry;
  };
  const settledBlock = (block: B2Block): B2Block => {
    if (block.type === 'changes') return { ...block, rows: block.rows.map(settled) };
    return block.type === 'agenda' && block.pending
      ? { ...block, pending: block.pending.map(settled) }
      : block;
  };
  return turns.map((turn) => ({ ...turn, blocks: turn.blocks.map(settledBlock) }));
}
