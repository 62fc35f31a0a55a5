/*
 * Checks the date and record helpers by their results, through one instance that the tests share.
 * Dates are mostly read and then written again in a pattern, so one expected text covers both
 * steps. The expected times are local ones.
 */
import { mixinHelpers } from './collection';

const _ = mixinHelpers();

describe('dates', () => {
  it.each([
    ['20240115', undefined, '2024-01-15 00:00:00'],
    ['2024-01-15', 'YYYY-MM-DD', '2024-01-15 00:00:00'],
    ['2024-02-29 23:05:09', 'YYYY-MM-DD HH:mm:ss', '2024-02-29 23:05:09'],
    ['05 Mar 2024', 'DD MMM YYYY', '2024-03-05 00:00:00'],
    ['05 Mai 2024', 'DD MMM YYYY', ''],
    ['2024115', undefined, ''],
    ['202401151', undefined, ''],
    ['2024 115', undefined, ''],
    ['20230229', undefined, ''],
    ['2024-01-15', undefined, ''],
    ['', undefined, ''],
  ])('a slip of the finger never becomes another day: "%s" in %s', (text, pattern, read) => {
    // The reader writes its date back in the pattern and compares: "2024115" is cut into 2024, 11
    // and 5, comes back as "20241105" and is refused.
    expect(_.formatDate(_.toDateTime(text, pattern), 'YYYY-MM-DD hh:mm:ss')).toBe(read);
  });

  it.each([[null], [undefined], [NaN], [new Date(NaN)], ['soon'], [{}]])('shows nothing for %s', value => {
    expect([_.toDateTime(value), _.parseDate(value)]).toEqual([null, null]);
    expect([_.formatDate(value), _.formatDateTime(value)]).toEqual(['', '']);
  });

  it.each([
    ['2024-01-15', '15 Jan 2024 00:00'],
    ['20240115', '15 Jan 2024 00:00'],
    ['2024-12-15 23:05:09', '15 Dec 2024 23:05'],
    [new Date(2024, 0, 15, 8, 30).toISOString(), '15 Jan 2024 08:30'],
    ['2023-02-29', ''],
  ])('takes "%s" as a server writes it', (text, shown) => {
    const pattern = 'DD MMM YYYY hh:mm';
    // The ISO row is in UTC, yet shows 08:30 again: its time is parsed with the Z and written in
    // local time.
    expect([_.formatDate(text, pattern), _.formatDateTime(_.createDateTime(text), pattern)]).toEqual([
      shown,
      shown,
    ]);
  });

  it('counts whole units and looks ahead', () => {
    const [from, to] = [_.parseDate('20240131')!, _.parseDate('20240301')!];
    expect(['days', 'week', 'month', 'hours'].map(unit => _.dateDiff(from, to, unit))).toEqual([
      30, 4, 1, 720,
    ]);
    expect(_.dateDiff(to, from, 'days')).toBe(-30);
    // Days are added by the calendar, so two of them may be 47 hours where the clocks change; the
    // limit leaves room for that.
    expect(_.dateDiff(new Date(), _.after(2, 'day'), 'hours')).toBeGreaterThan(45);
    // A remainder is dropped, not rounded: 1.5 minutes count as 1.
    expect(_.dateDiff(new Date(), _.after(90_000, 'milliseconds'), 'minutes')).toBe(1);
  });

  it('counts between dates as they are typed and as servers write them', () => {
    expect(_.dateDiff('20240131', '20240301', 'days')).toBe(30);
    expect(_.dateDiff('20240131', '2024-01-31 05:00:00', 'hours')).toBe(5);
  });
});

describe('records', () => {
  it('turns codes into rows', () => {
    expect(_.transformToObject(['A', 'B'], 'code')).toEqual([{ code: 'A' }, { code: 'B' }]);
    expect(_.transformToObject(null, 'code')).toEqual([]);
    const row = _.put({ lot: 'L1' }, 'quantity', 2);
    // `del` runs before `row` is read, and `put` gave back the record itself, so the lot is gone
    // from it.
    expect([_.del(row, 'lot'), row]).toEqual(['L1', { quantity: 2 }]);
  });
});
