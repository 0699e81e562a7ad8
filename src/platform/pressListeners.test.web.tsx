import './pressListeners';

it.each([
  ['counts once', 'Save', 80, 60, ['Save']],
  ['counts if the page has moved, and another button is under the pointer', 'Delete', 80, 20, ['Save']],
  ['counts if the page has moved, and no button is under the pointer', 'Form', 81, 20, ['Save']],
  ["doesn't count if something covers the button now", 'Form', 80, 60, []],
  ["doesn't count after the user has moved the pointer away", 'Form', 120, 60, []],
])('a press on "Save" %s', (_result, end, clientY, top, expected) => {
  document.body.innerHTML =
    '<main id="Form"><button id="Save"><b>Save</b></button><button id="Delete"></button></main>';
  const counted: string[] = [];
  for (const button of document.querySelectorAll('button')) {
    button.addEventListener('click', () => counted.push(button.id));
    button.getBoundingClientRect = () => new DOMRect(0, top, 100, 40);
  }
  document.querySelector('b')?.dispatchEvent(new MouseEvent('pointerdown', { bubbles: true, clientY: 80 }));
  document.getElementById(end)?.dispatchEvent(new MouseEvent('click', { bubbles: true, clientY }));
  expect(counted).toEqual(expected);
});
