import { lightPalette, minTouchTarget, radii, scrimColor, spacing } from '@/theme';
import type { TimeDialogOptions } from './timeDialog';

const CHOSEN = 'chosen';
const HALF_DAY = 12;

type Styles = Partial<CSSStyleDeclaration>;

function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  style: Styles,
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const made = document.createElement(tag);
  Object.assign(made.style, style);
  made.append(...children);
  return made;
}

const control: Styles = {
  minHeight: `${minTouchTarget}px`,
  padding: `0 ${spacing.md}px`,
  border: 'none',
  font: 'inherit',
  cursor: 'pointer',
  color: lightPalette.ink,
  backgroundColor: lightPalette.accentSoft,
};

function choice(label: string, names: readonly string[], current: number): HTMLSelectElement {
  const options = names.map((name, value) => {
    const option = element('option', {}, name);
    option.value = String(value);
    option.selected = value === current;
    return option;
  });
  const select = element('select', { ...control, borderRadius: `${radii.control}px` }, ...options);
  select.setAttribute('aria-label', label);
  return select;
}

function button(label: string, type: 'button' | 'submit', colors: Styles): HTMLButtonElement {
  const made = element(
    'button',
    { ...control, ...colors, flex: '1', borderRadius: `${radii.pill}px` },
    label,
  );
  made.type = type;
  return made;
}

const twoDigits = (count: number): string[] =>
  Array.from({ length: count }, (_, value) => String(value).padStart(2, '0'));

const clockHours = Array.from({ length: HALF_DAY }, (_, hour) => String(hour || HALF_DAY));

/** Opens a dialog for a time of the day, which no browser has of its own. */
export function openTimeDialog({ time, hours24, onChoose, texts }: TimeDialogOptions): void {
  const [hours, minutes] = [time.getUTCHours(), time.getUTCMinutes()];
  const half = choice(`${texts.am} / ${texts.pm}`, [texts.am, texts.pm], hours < HALF_DAY ? 0 : 1);
  const hour = hours24
    ? choice(texts.hour, twoDigits(24), hours)
    : choice(texts.hour, clockHours, hours % HALF_DAY);
  const minute = choice(texts.minute, twoDigits(60), minutes);
  const cancel = button(texts.cancel, 'button', {});
  const done = button(texts.done, 'submit', {
    color: lightPalette.onAccent,
    backgroundColor: lightPalette.accent,
  });

  const row: Styles = { display: 'flex', alignItems: 'center', justifyContent: 'center', gap: '8px' };
  const form = element(
    'form',
    {
      display: 'flex',
      flexDirection: 'column',
      gap: `${spacing.xl}px`,
      padding: `${spacing.xl}px`,
      minWidth: '240px',
      borderRadius: `${radii.container}px`,
      backgroundColor: lightPalette.canvas,
    },
    element('div', { ...row, fontSize: '22px' }, ...(hours24 ? [] : [half]), hour, ':', minute),
    element('div', row, cancel, done),
  );
  const dialog = element(
    'dialog',
    {
      display: 'grid',
      placeItems: 'center',
      boxSizing: 'border-box',
      width: '100%',
      height: '100%',
      maxWidth: 'none',
      maxHeight: 'none',
      margin: '0',
      border: 'none',
      font: '16px Manrope_400Regular, sans-serif',
      backgroundColor: scrimColor,
    },
    form,
  );
  dialog.setAttribute('aria-label', texts.title);

  form.addEventListener('submit', (event) => {
    event.preventDefault();
    dialog.close(CHOSEN);
  });
  cancel.addEventListener('click', () => dialog.close());
  dialog.addEventListener('click', ({ target }) => target === dialog && dialog.close());
  // The sheet below closes when the escape key is let go: the dialog waits for that too, and keeps it to itself.
  let isEscaping = false;
  dialog.addEventListener('keydown', (event) => {
    isEscaping = event.key === 'Escape';
    if (isEscaping) event.preventDefault();
  });
  dialog.addEventListener('keyup', (event) => {
    if (event.key !== 'Escape') return;
    event.stopPropagation();
    if (isEscaping) dialog.close();
  });
  dialog.addEventListener('close', () => {
    dialog.remove();
    if (dialog.returnValue !== CHOSEN) return;
    const ofDay = Number(hour.value) + (hours24 ? 0 : Number(half.value) * HALF_DAY);
    const chosen = new Date(time);
    chosen.setUTCHours(ofDay, Number(minute.value));
    onChoose(chosen);
  });
  document.body.append(dialog);
  dialog.showModal();
  hour.focus();
}
