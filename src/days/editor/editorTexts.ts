import { type DateKey, isDateKey, type MatterDay } from '@/core';
import { t } from '@/i18n';
import { type EditorState, isFutureCountUp } from './dayEditorFlow';

/** The day as the previews draw it: with the choices not applied yet, and with something to see in every place. */
export function previewRecord(state: EditorState, today: DateKey): MatterDay {
  const day = { ...state.day, ...state.pendingEffects };
  return {
    ...day,
    decoration: state.step === 'decoration' ? state.pendingDecoration : day.decoration,
    title: day.title || t('days.editor.placeholderTitle', { mode: day.count }),
    targetDate: isDateKey(day.targetDate) ? day.targetDate : today,
  };
}

/** What the sheet is about. */
export function editorTitle({ step, cropFrame, pendingEffects }: EditorState, isStored: boolean): string {
  if (step === 'decoration') return t('days.editor.title.effects');
  if (step === 'icon') return t('days.editor.title.icon');
  if (step === 'repeat') return t('days.editor.title.repeat');
  if (cropFrame) return t('days.editor.title.crop');
  if (pendingEffects) return t('days.editor.title.effectsPhoto');
  if (step === 'link') return t('days.editor.title.link');
  return isStored ? t('days.editor.title.edit') : t('days.editor.title.new');
}

/** The text of the button below the steps. */
export function footerLabel({ step, saving, photoBusy }: EditorState, isStored: boolean): string {
  if (saving) return t('common.saving');
  if (photoBusy) return t('days.editor.openingPhoto');
  if (step === 'decoration') return t('days.editor.applyEffect');
  if (step !== 'form' && step !== 'style') return t('days.editor.backToDay');
  return isStored ? t('days.editor.saveChanges') : t('days.editor.create');
}

export function isFooterDisabled({ day, step, saving, photoBusy }: EditorState, today: DateKey): boolean {
  const isIncomplete = day.title.trim() === '' || !isDateKey(day.targetDate);
  return saving || photoBusy || isFutureCountUp(day, today) || (step === 'form' && isIncomplete);
}

/** Whether the sheet shows a page of its own above the day's fields. */
export const isDeeper = ({ step, cropFrame, pendingEffects }: EditorState): boolean =>
  cropFrame !== null || pendingEffects !== null || (step !== 'form' && step !== 'style');
