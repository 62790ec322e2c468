export * from './CalendarFace';
export * from './DayStrip';
export * from './Paper';
export * from './Pencil';
export * from './ThoughtBubble';
