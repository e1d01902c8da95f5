/**
 * Lets the person at the device choose a file, or make one with its camera; nothing when they come back without one.
 * Browsers ask only just after a touch.
 */
export default function askForFile(
  settings: Partial<Pick<HTMLInputElement, 'accept' | 'capture'>>,
): Promise<File | undefined> {
  // The browser would say nothing, and the person wait for ever.
  if (!navigator.userActivation.isActive) throw new Error('Files can be asked for only just after a touch');
  const input = document.createElement('input');
  input.type = 'file';
  input.hidden = true;
  Object.assign(input, settings);
  return new Promise((resolve) => {
    const end = () => {
      input.remove();
      resolve(input.files?.[0]);
    };
    input.addEventListener('change', end);
    input.addEventListener('cancel', end);
    // Some browsers forget an input that stands outside the page.
    document.body.append(input);
    input.click();
  });
}
