/*
 * Tests the item list through its page: codes are scanned or typed, rows are tapped, and the
 * field, the message and the reported results are compared. The helper open puts lines into the
 * page body and replaces the server call with one that echoes the id or throws. Results pile up
 * over a test, so an expectation after a second scan lists both lines. Many tests wait between a
 * tap and a scan, since the timing of the keys matters to the page.
 */
import { TestBed } from '@angular/core/testing';
import { FlowService } from '@core/flow/flow-service';
import { Logger } from '@core/logger';
import { ListScreen } from '@testing/list-screen';
import { PageScreen } from '@testing/page-screen';
import { ReceivingItemListPage } from './item-list-pages';

/**
 * The index serves as id and as open quantity, so a row can be recognised by either. A10 Salmon
 * stands here twice, as 1 and 5, for the cases where a code alone does not decide; A1 has nothing
 * open.
 */
const receipt = () =>
  ['A1 Cod', 'A10 Salmon', 'B1 Squid', 'B+C Peas', 'D(1 Spinach', 'A10 Salmon'].map((line, id) => {
    const [itemCode, itemName] = line.split(' ');
    return { id, itemCode, itemName, totalQty: 9, openQty: id };
  });

const list = new ListScreen();

interface Opening {
  refusal?: unknown;
  lines?: object[];
  isOffered?(): boolean;
}

/** Opens the page; the server answers with the line as it is now, or refuses. */
async function open({ refusal, lines = receipt(), ...more }: Opening = {}) {
  // What else the opening holds, such as isOffered, goes into the page body beside the lines.
  const page = await PageScreen.open(ReceivingItemListPage, { receiptDetailList: lines, ...more });
  const server = vi.spyOn(TestBed.inject(FlowService), 'doInvocation');
  server.mockImplementation(async (_path, _message, { id }) => {
    if (refusal) throw refusal;
    // The answer carries only the id and a mark that no line of the list has, so a result that
    // equals it must have come from the server.
    return { id, isFresh: true };
  });
  return page;
}

const line = (id: number) => ({ receiptDetail: { id, isFresh: true } });

// Plain text is tried as well as a pattern. "D(" is no valid pattern and is found only as text,
// while "^A1$" is found only as a pattern and leaves A10 out. ".*S" finds nothing although names
// such as Squid hold an S, because only codes are searched, and "b1" fails because case counts.
it.each([
  ['B1', 2],
  ['B+C', 3],
  ['D(', 4],
  ['.*S', undefined],
  ['^A1$', 0],
  ['b1', undefined],
])('a scan of "%s" finds its one line, whatever signs it holds', async (code, id) => {
  const page = await open();
  await page.scan(code);
  expect(page.results).toEqual(id === undefined ? [] : [line(id)]);
  expect(page.toast).toBe(id === undefined ? 'No matching record found' : '');
});

// The codes are now missing, B1 and the number 7788. Searching must turn each into text first: 778
// is then a part of "7788" and leads to id 2, and the missing code becomes an empty text that
// matches neither scan.
it.each([
  ['B1', 1],
  ['778', 2],
])('finds "%s" beside a line without code and one whose code came as a number', async (code, id) => {
  const [first, ...others] = receipt().slice(0, 3);
  const page = await open({
    lines: [
      { ...first, itemCode: undefined },
      { ...others[1], id: 1 },
      { ...others[0], id: 2, itemCode: 7788 },
    ],
  });
  await page.scan(code);
  expect(page.results).toEqual([line(id)]);
});

it('lets him type on while the lines are renewed, and begins afresh when it is shown again', async () => {
  const page = await open();
  const lines = { receiptDetailList: receipt().slice(1) };
  page.type('B');
  // The second argument makes this a mere renewal of the lines: B and 1 still join to B1, while
  // the first row has already become A10. The later call without it starts the entry again, so A
  // replaces B1.
  await page.showAgain(lines, {});
  await page.wait(200);
  page.type('1');
  expect([page.values('Item code'), list.codes[0]]).toEqual([['B1'], 'A10']);
  await page.wait(1000);
  await page.showAgain(lines);
  page.type('A');
  expect(page.values('Item code')).toEqual(['A']);
});

it('asks which line is meant when a code fits several, even of the same goods', async () => {
  const page = await open();
  await page.scan('A10');
  await page.tap('Cancel');
  // Leaving the question without a choice reports nothing and says what is missing.
  expect([page.toast, page.results]).toEqual(['Must choose item to continue', []]);
  await page.wait(500);
  await page.scan('A10');
  const names = [...document.querySelectorAll('.option')].map(option => option.textContent!.trim());
  // Code and name are the same for both lines, so only the open quantity, 1 against 5, can tell
  // them apart.
  expect(names).toEqual(['Salmon: 1Each', 'Salmon: 5Each']);
  document.querySelectorAll<HTMLElement>('.option input')[1].click();
  await page.tap('OK');
  expect(page.results).toEqual([line(5)]);
});

it('marks a line that is open among those of the same item', async () => {
  const lines = [0, 9, 9].map((openQty, id) => ({ id, itemCode: 'A1', itemName: 'Cod', openQty }));
  const page = await open({ lines });
  for (const code of ['A1', 'A']) {
    await page.scan(code);
    await page.press('Enter');
  }
  expect(page.results).toEqual([line(1), line(1)]);
});

it('marks the very code among the choices, and tells names that read alike by their codes', async () => {
  const lines = [
    { id: 1, itemCode: 'A1-2', itemName: 'Cod' },
    { id: 2, itemCode: 'A1', itemName: 'Cod' },
    { id: 3, itemCode: 'A1-3', itemName: 'Squid' },
    { id: 4, itemCode: 'A1-4' },
  ];
  const page = await open({ lines });
  await page.scan('A1');
  const options = [...document.querySelectorAll('.option')];
  // Two lines are named Cod and get their codes in front; Squid is the only one of its name and
  // needs none; the last has no name and shows its code instead.
  expect(options.map(option => option.textContent!.trim())).toEqual(['A1-2 Cod', 'A1 Cod', 'Squid', 'A1-4']);
  expect(options.findIndex(option => option.contains(document.activeElement))).toBe(1);
  await page.press('Enter');
  await page.scan('A1-');
  await page.press('Enter');
  // A1 is part of all four codes, but the exact one, id 2, is marked. No code equals "A1-", so the
  // first of its three matches, id 1, is marked.
  expect(page.results).toEqual([line(2), line(1)]);
});

it.each([
  ['A1', 'A1'],
  ['', 'Cod'],
  [null, 'Cod'],
])(
  'a tapped line with the code %j is opened by Enter, but another scan counts for the goods in hand',
  async (itemCode, shown) => {
    const [cod, ...others] = receipt();
    const page = await open({ lines: [{ ...cod, itemCode }, ...others] });
    list.tap('Cod');
    await page.wait();
    expect(page.values('Item code')).toEqual([shown]);
    await page.press('Enter');
    list.tap('Cod');
    await page.scan('B1');
    expect(page.results).toEqual([line(0), line(2)]);
  },
);

it('a touch always chooses its line, of two alike as well, and the one that Enter opens is marked', async () => {
  const lines = receipt().filter(({ itemName }) => itemName === 'Salmon');
  const page = await open({ lines });
  // The text of the field comes first, then the marked rows, which the list screen begins with
  // ">".
  const seen = () => [...page.values('Item code'), ...list.rows.filter(row => row.startsWith('>'))];
  const touch = async () => {
    list.tap('5Each');
    await page.wait();
    expect(seen()).toEqual(['A10', '> A10 | Salmon | 9Each | 5Each']);
  };
  await touch();
  await page.scan('X');
  // A scan takes the mark away even when it finds nothing, so no row looks chosen that Enter would
  // not open.
  expect([page.toast, seen()]).toEqual(['No matching record found', ['X']]);
  await touch();
  // Touching the line that is already chosen must keep it chosen, not switch it off.
  await touch();
  // The first Enter behind a label would be for that.
  await page.wait(2000);
  await page.press('Enter');
  expect(page.results).toEqual([line(5)]);
  await page.goTo(ReceivingItemListPage, { receiptDetailList: lines });
  // A newly opened page has neither the code nor the mark of the one before.
  expect(seen()).toEqual(['']);
  await touch();
});

// Normally a scan passes over a tapped line with nothing open. Here the body brings its own
// isOffered, which accepts the line, so the scan of A1 opens it without asking which of the two is
// meant.
it('a touched line without open goods counts also behind their label where its containers are to be chosen', async () => {
  const lines = [9, 0].map((openQty, id) => ({ id, itemCode: 'A1', itemName: 'Cod', openQty }));
  const page = await open({ lines, isOffered: () => true });
  list.tap('0Each');
  await page.wait(1000);
  await page.scan('A1');
  expect(page.results).toEqual([line(1)]);
});

it.each([
  ['goes on another line where the touched one has all its goods', 5, 0],
  ['goes on the touched line while that is open', 5, 9],
])('the next pallet of an item %s', async (_, other, touched) => {
  const lines = [other, 9].map((openQty, id) => ({ id, itemCode: 'A1', itemName: 'Cod', openQty }));
  const page = await open({ lines });
  list.tap('9Each');
  // He has received it meanwhile.
  lines[1].openQty = touched;
  await page.showAgain({ receiptDetailList: lines });
  await page.wait(1000);
  await page.scan('A1');
  if (!page.results.length) await page.press('Enter');
  expect(page.results).toEqual([line(touched ? 1 : 0)]);
});

// B comes slowly like a typed key and OLT quickly like a scan. Joined they make BOLT, a code of
// the receipt, so the page must accept it and not refuse the late part as a stray scan.
it('doubts no code of the receipt, however slowly a busy page has let its first key pass', async () => {
  const page = await open({ lines: [{ id: 1, itemCode: 'BOLT' }] });
  await page.typeSlowly('B', 100);
  await page.scan('OLT');
  expect([page.results, page.toast]).toEqual([[line(1)], '']);
});

it('takes the next scan while it still complains about the last one', async () => {
  const page = await open();
  await page.press('Enter');
  expect(page.toast).toBe('Required');
  await page.scan('X');
  expect(page.toast).toBe('No matching record found');
  await page.wait(5000);
  // The complaint has two parts shown one after the other, and the second has taken the place of
  // the first by now.
  expect(page.toast).toBe('Must choose item to continue');
  await page.scan('B1');
  expect(page.toast).toBe('');
  expect(page.results).toEqual([line(2)]);
});

// A message meant for people is shown as it came, while the text of a programming error is
// replaced by a general one. The code stays in the field in both cases.
it.each([
  [new Error('Line is locked by m.berger'), 'Line is locked by m.berger'],
  [new TypeError("Cannot read properties of null (reading 'id')"), 'The server reports an error'],
])('stays when the server does not give the line: %s', async (refusal, text) => {
  const page = await open({ refusal });
  vi.spyOn(TestBed.inject(Logger), 'error').mockReturnValue();
  await page.scan('B1');
  expect(page.toast).toBe(text);
  expect(page.results).toEqual([]);
  expect(page.values('Item code')).toEqual(['B1']);
});

it('shows what is open now when the flow comes back, and the next scan replaces the old code', async () => {
  const lines = receipt();
  const page = await open({ lines });
  await page.scan('B1');
  // Flows change and sort the very list that they gave.
  lines[2].openQty = 0;
  lines.reverse();
  await page.showAgain({ receiptDetailList: lines });
  expect(list.rows.slice(0, 4)).toEqual([
    'A10 | Salmon | 9Each | 5Each',
    'D(1 | Spinach | 9Each | 4Each',
    'B+C | Peas | 9Each | 3Each',
    'B1 | Squid | 9Each | 0Each',
  ]);
  await page.scan('D(1');
  expect(page.results).toEqual([line(2), line(4)]);
});

it('an Enter still held from the page before opens nothing', async () => {
  const page = await open();
  // The key goes down outside the field and comes up inside it, after B1 has been typed. Letting
  // go alone must not submit.
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  page.type('B1');
  document.activeElement!.dispatchEvent(new KeyboardEvent('keyup', { key: 'Enter', bubbles: true }));
  await page.wait();
  expect(page.results).toEqual([]);
});

it('forgets code and line after a reset that was meant', async () => {
  const page = await open();
  list.tap('Cod');
  await page.tap('Reset');
  await page.tap('No');
  // Answering No leaves the tapped line's code in place; only Yes empties the field, and Enter
  // then meets the check for a required entry.
  expect(page.values('Item code')).toEqual(['A1']);
  await page.tap('Reset');
  await page.tap('Yes');
  expect(page.values('Item code')).toEqual(['']);
  await page.press('Enter');
  expect(page.toast).toBe('Required');
});
