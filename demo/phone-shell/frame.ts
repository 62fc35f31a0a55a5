import { readLabel, type Mark } from './zpl.js';

/** The newcomer's hand-held: the terminal inside its phone shell, the back key, and what the belt printer prints. */

const device = document.querySelector('iframe')!;
const printed = document.querySelector('ol')!;

const start = () => (device.src = '/?shell=phone');
const turnOff = () => (device.src = 'about:blank');

start();
// A scanner types into whatever has the focus, and that is never the frame around the terminal.
device.addEventListener('load', () => device.contentWindow!.focus());
keyOf('restart', start);
keyOf('back', () => device.contentWindow!.phoneShell?.pressBack());
keyOf('offer', () => fetch('/demo/offer-update', { method: 'POST' }));

window.addEventListener('message', ({ source, data }) => {
  if (source !== device.contentWindow) return;
  if (data.ended) turnOff();
  if (data.labels) printed.prepend(...data.labels.map(drawLabel));
});

function keyOf(id: string, press: () => void): void {
  const key = document.getElementById(id)!;
  key.addEventListener('mousedown', event => event.preventDefault());
  key.addEventListener('click', press);
}

function drawLabel(zpl: string): Element {
  const label = document.createElement('li');
  const paper = draw('svg', { viewBox: '0 0 720 770' });
  paper.append(...readLabel(zpl).flatMap(drawMark));
  label.append(paper);
  return label;
}

function drawMark(mark: Mark): Element[] {
  const { x, y } = mark;
  switch (mark.kind) {
    case 'box':
      return [draw('rect', { x, y, width: mark.width, height: mark.height })];
    case 'text':
      return [drawText(x, y, mark.size, mark.text)];
    case 'barcode':
      return [drawBars(mark), drawText(x, y + mark.height + 4, 28, mark.text)];
  }
}

/** Looks like a bar code and differs from code to code, but no scanner reads it. */
function drawBars({ x, y, height, bar, text }: Extract<Mark, { kind: 'barcode' }>): Element {
  const widths = [...`(${text})`].flatMap(sign =>
    [0, 1, 2, 3, 4, 5].map(bit => 1 + ((sign.charCodeAt(0) >> bit) & 1)),
  );
  let path = '';
  let at = x;
  widths.forEach((width, index) => {
    if (index % 2 === 0) path += `M${at} ${y}h${width * bar}v${height}h${-width * bar}z`;
    at += width * bar;
  });
  return draw('path', { d: path });
}

function drawText(x: number, y: number, size: number, text: string): Element {
  // The printer's sizes count a whole line, a screen's only the letters.
  const element = draw('text', { x, y: y + size * 0.8, 'font-size': size * 0.85 });
  element.textContent = text;
  return element;
}

function draw(name: string, attributes: Record<string, string | number>): SVGElement {
  const element = document.createElementNS('http://www.w3.org/2000/svg', name);
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, String(value));
  return element;
}
