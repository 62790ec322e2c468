export type { RankedEntry, SearchField, SearchOptions, SearchTier } from './rankSearch';
export { rankSearch } from './rankSearch';
export type {
  AnyResult,
  Key,
  KeysResult,
  PreparedText,
  Result,
  Results,
  Selection,
  SnapshotTargets,
} from './rummage';
export { rummage } from './rummage';
export { searchItems } from './searchItems';
export { readNames } from './syllables';
