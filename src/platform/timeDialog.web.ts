/** The browser has no dialog of its own for a time: a small one with its time field serves. */
export function openTimeDialog(
  time: Date,
  _hours24: boolean,
  confirmLabel: string,
  onChoose: (time: Date) => void,
): void {
  const dialog = document.createElement('dialog');
  const form = document.createElement('form');
  const input = document.createElement('input');
  const confirm = document.createElement('button');
  form.method = 'dialog';
  input.type = 'time';
  input.required = true;
  input.value = time.toISOString().slice(11, 16);
  confirm.textContent = confirmLabel;
  dialog.style.cssText = 'border:0;border-radius:24px;padding:20px;margin:auto';
  form.style.cssText = 'display:flex;gap:12px;align-items:center';
  input.style.cssText = 'font-size:20px;padding:10px;border:1px solid #EEE5DF;border-radius:16px';
  confirm.style.cssText =
    'min-height:48px;padding:0 20px;border:0;border-radius:999px;background:#24211F;color:#FFF8F3;font-size:16px';
  form.append(input, confirm);
  dialog.append(form);
  form.addEventListener('submit', () => {
    const [hours = 0, minutes = 0] = input.value.split(':').map(Number);
    const chosen = new Date(time);
    chosen.setUTCHours(hours, minutes);
    onChoose(chosen);
  });
  dialog.addEventListener('close', () => dialog.remove());
  document.body.append(dialog);
  dialog.showModal();
}
