/*
 * Builds the data of the schedule's browse views for one fixed day: a crowded list, a dense run of
 * reminders and three count days. browseSamples takes the user's stores and zone, and sends the
 * sample items and the user's own events through the same function for that day. The stores are
 * only read; from them come category ids, the look of one photo and one linked reminder.
 */
import { displayOccurrencesForDate, type MatterDay, type Occurrence, type ScheduleItem } from '@/core';
import { sampleItem } from '../sampleRecords';

const SAMPLE_DAY = '2026-10-19';

/**
 * The values are spread last, so a sample can override the defaults. A reminder that names no
 * duration keeps the one minute given here.
 */
const item = (values: Pick<ScheduleItem, 'id' | 'title' | 'startMinute'> & Partial<ScheduleItem>) =>
  sampleItem({ date: SAMPLE_DAY, duration: 1, timeZone: 'Asia/Tokyo', ...values });

export interface BrowseCategory {
  id: string;
  name: string;
}

/** A crowded day. */
export function browseItems(categories: readonly BrowseCategory[], longTitles = false): ScheduleItem[] {
  // Falls back to the first category when none is called Work. With no categories at all, the id
  // below becomes null and the items stay without one.
  const work = categories.find(({ name }) => name === 'Work') ?? categories[0];
  const categoryId = work?.id ?? null;
  const samples = [
    item({
      id: 'offsite',
      title: longTitles ? 'Autumn offsite of the design, research and support teams' : 'Offsite',
      startMinute: 0,
      duration: 1440,
      allDay: true,
      location: 'Hakone',
    }),
    item({ id: 'call', title: 'Call the printer', startMinute: 720, itemType: 'reminder' }),
    item({
      id: 'workshop',
      title: 'Workshop',
      startMinute: 780,
      duration: 90,
      location: 'Room 4, https://meet.example.com/workshop',
      note: 'Slides: https://example.com/slides',
    }),
    item({ id: 'parcel', title: 'Pick up the parcel', startMinute: 900, itemType: 'reminder' }),
    item({
      id: 'run',
      title: 'Evening run',
      startMinute: 1080,
      duration: 45,
      location: 'Yoyogi Park',
      categoryId: categories[1]?.id ?? categoryId,
    }),
    ...Array.from({ length: 8 }, (_, index) =>
      item({
        id: `later-${index}`,
        title: `Later ${index + 1}`,
        startMinute: 1140 + 25 * index,
        duration: 20,
        location: index === 0 ? 'https://meet.example.com/later' : '',
      }),
    ),
  ];
  // Fills in the category where a sample has none. The evening run has already taken the second
  // category if there is one, and keeps it.
  return samples.map((sample) => ({ ...sample, categoryId: sample.categoryId ?? categoryId }));
}

/** Three count days to the crowded day; the last one borrows the photo of a stored day. */
function browseDays(stored: readonly MatterDay[]): MatterDay[] {
  // The values come last and replace the plain look, which has no photo, no blur and no overlay.
  const day = (index: number, values: Partial<MatterDay> = {}): MatterDay => ({
    id: `browse-day-${index}`,
    title: `Day ${index + 1}`,
    targetDate: SAMPLE_DAY,
    count: 'to',
    note: '',
    pinned: false,
    linkedEventId: null,
    background: 'coral',
    appearance: 'light',
    photoUri: null,
    blur: 0,
    overlay: 0,
    createdAt: `${SAMPLE_DAY}T00:00:00Z`,
    revision: 0,
    ...values,
  });
  // The first stored day with a photo wins; later ones are ignored.
  const photographed = stored.find(({ photoUri }) => photoUri !== null);
  // With no photo in the stores, a plain sample day stands in, so the fields below are still
  // defined by the same rules and photoUri is null.
  const { photoUri, photoFrame, blur, overlay, decoration } = photographed ?? day(2);
  return [
    day(0),
    day(1, { icon: 'heart', background: 'sage' }),
    day(2, { photoUri, photoFrame, blur, overlay, decoration }),
  ];
}

/**
 * Minutes of the day in rising order: four in a row from 8:57 to 9:00, a pair one minute apart at
 * 10:00, two at exactly 11:00 and four at exactly 12:00.
 */
const denseMinutes = [537, 538, 539, 540, 600, 601, 660, 660, 720, 720, 720, 720];
/**
 * Repeated in turn over the twelve minutes, so index 5 gets the second title.
 */
const tasks = ['Water the plants', 'Send the invoice', 'Take a break', 'Check the oven'];

/** Reminders that stand close to one another; every second one is an alarm. */
const denseReminders = (): ScheduleItem[] =>
  denseMinutes.map((startMinute, index) =>
    item({
      id: `dense-${index}`,
      title: tasks[index % tasks.length] ?? '',
      startMinute,
      itemType: 'reminder',
      ...(index % 2 === 0 && { alarm: true }),
    }),
  );

interface BrowseStores {
  categories: readonly BrowseCategory[];
  events: readonly ScheduleItem[];
  days: readonly MatterDay[];
}

interface BrowseSamples {
  items: readonly Occurrence[];
  dense: readonly Occurrence[];
  days: MatterDay[];
  /** The user's own first reminder of that day that belongs to an event. */
  linked: Occurrence | undefined;
}

/** The samples as the schedule's views take them, in the user's zone. */
export function browseSamples({ categories, events, days }: BrowseStores, zone: string): BrowseSamples {
  // Samples and own events share this day and zone, so all three lists can be compared side by
  // side.
  const shown = (items: readonly ScheduleItem[]) => displayOccurrencesForDate(items, SAMPLE_DAY, zone);
  return {
    items: shown(browseItems(categories)),
    dense: shown(denseReminders()),
    days: browseDays(days),
    linked: shown(events).find(({ itemType, linkedEventId }) => itemType === 'reminder' && linkedEventId),
  };
}
