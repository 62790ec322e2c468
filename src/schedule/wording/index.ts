export { type AgendaFilter, compareShownTimes, filterAgenda, partitionAgenda } from './agendaLists';
export { browseMessages } from './browseMessages';
export { browseSurface } from './browseSurface';
export { agendaMeta, type BrowseTiming, browseTiming, searchMeta } from './browseTiming';
export {
  eventPresentation,
  eventStartSummary,
  type OccurrencePresentation,
  type PresentationOptions,
  type Worded,
} from './eventPresentation';
export { joinMeta } from './joinMeta';
export { reminderLabel } from './reminderLead';
export { type ItemKind, repeatText, timeText } from './repeatText';
export { zoneLabel } from './zoneLabel';
