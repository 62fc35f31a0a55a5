const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** The parts of a date pattern; each stands for as many signs as it has letters, hours always up to 23. */
const parts: Record<string, (date: Date) => number | string> = {
  YYYY: date => date.getFullYear(),
  MMM: date => MONTHS[date.getMonth()],
  MM: date => date.getMonth() + 1,
  DD: date => date.getDate(),
  HH: date => date.getHours(),
  hh: date => date.getHours(),
  mm: date => date.getMinutes(),
  ss: date => date.getSeconds(),
};

const anyPart = new RegExp(Object.keys(parts).join('|'), 'g');

/** Writes a date in a pattern such as "YYYY-MM-DD hh:mm:ss"; an invalid date gives an empty text. */
export function writeDate(date: Date, pattern = 'YYYYMMDD'): string {
  if (Number.isNaN(date.getTime())) return '';
  return pattern.replace(anyPart, part => String(parts[part](date)).padStart(part.length, '0'));
}

/** Reads a text that has exactly the digits and signs of the pattern; anything else, and a 30th of February, is null. */
export function readDate(text: string, pattern = 'YYYYMMDD'): Date | null {
  const digits = (part: string, otherwise: number) => {
    const start = pattern.indexOf(part);
    return start < 0 ? otherwise : Number(text.slice(start, start + part.length));
  };
  const monthName = pattern.indexOf('MMM');
  const date = new Date(
    digits('YYYY', 1970),
    monthName < 0 ? digits('MM', 1) - 1 : MONTHS.indexOf(text.slice(monthName, monthName + 3)),
    digits('DD', 1),
    digits('HH', digits('hh', 0)),
    digits('mm', 0),
    digits('ss', 0),
  );
  return writeDate(date, pattern) === text ? date : null;
}
