export function setPageColours(scheme: 'light' | 'dark', ground: string): void {
  document.documentElement.style.colorScheme = scheme;
  document.body.style.backgroundColor = ground;
  keepColoursOfFilledFields();
}

const STYLE_ID = 'filled-fields';

/** Browsers change the colour of fields that a password manager has filled. This delays the change by a week. */
function keepColoursOfFilledFields(): void {
  if (document.getElementById(STYLE_ID)) return;
  const style = document.createElement('style');
  style.id = STYLE_ID;
  style.textContent = 'input:autofill { transition: background-color 0s 600000s, color 0s 600000s; }';
  document.head.append(style);
}
