import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { StorageDuration } from '@core/records/events';
import { AppState } from '@core/state/app-state';
import { IDBFactory } from 'fake-indexeddb';
import { DocumentStore } from './document-store';
import { STORAGE_SERVICE, type StorageService } from './storage-service';

const DAY = 24 * 3600 * 1000;
const noon = new Date(2026, 2, 20, 12).getTime();
const byCode = { index: [{ fields: ['code'], unique: true }] };

describe('StorageService', () => {
  let storage: StorageService;

  const signIn = (loginName: string) =>
    (TestBed.inject(AppState).loginUser = { loginName, password: '', client: '', token: '' });
  const save = async (record: Record<string, unknown>, tableName = 'task') => {
    await storage.save({}, { tableName, record });
    return record;
  };
  const find = (tableName = 'task') => storage.find({}, { tableName });
  const archived = (name: string) =>
    TestBed.inject(DocumentStore).transact(database => database(`${name}_Archive`).find());

  beforeEach(async () => {
    globalThis.indexedDB = new IDBFactory();
    vi.useFakeTimers({ toFake: ['Date'], now: noon });
    storage = TestBed.inject(STORAGE_SERVICE);
    signIn('alice');
    await storage.init({}, { options: { duration: 7 } });
  });
  it('keeps a record through a restart, for its operator alone', async () => {
    await save({ code: 'A' });
    signIn(`o'Neil_%"$ne/../阿`);
    await save({ code: 'B' });
    TestBed.resetTestingModule();
    storage = TestBed.inject(STORAGE_SERVICE);
    await storage.init({}, { options: {} });
    signIn('alice');
    expect(await find()).toMatchObject([{ code: 'A', created: noon, lastUpdated: noon }]);
    signIn(`o'Neil_%"$ne/../阿`);
    expect(await find()).toMatchObject([{ code: 'B' }]);
  });

  it('takes null for what was not said', async () => {
    const options = { permanent: null, adapter: null, index: null } as object;
    await storage.createTable({}, { tableName: 'task', options: null });
    await storage.createTable({}, { tableName: 'lot', options });
    await save({ code: 'A' }, 'lot');
    const all = { tableName: 'lot', conditions: null };
    expect(await storage.update({}, { ...all, record: { qty: 2 } })).toBe(1);
    expect(await storage.find({}, all)).toMatchObject([{ code: 'A', qty: 2 }]);
    vi.setSystemTime(noon + 8 * DAY);
    await storage.archive({}, {});
    expect(await archived('alice_%lot')).toHaveLength(1);
    await save({ code: 'B' }, 'lot');
    expect(await storage.delete({}, all)).toBe(1);
  });

  it('refuses work before the sign-in is through', async () => {
    TestBed.inject(AppState).loginUser = undefined;
    await expect(find()).rejects.toThrow();
    await expect(storage.archive({}, { loginName: 'alice' })).rejects.toThrow();
  });

  describe('a table with a unique code', () => {
    beforeEach(() => storage.createTable({}, { tableName: 'task', options: byCode }));

    it('takes a second record with the same code as news of the first', async () => {
      const first = await save({ code: 'A', qty: 1, lot: 'L1' });
      vi.setSystemTime(noon + 5);
      const second = await save({ code: 'A', qty: 2 });
      expect(second).toMatchObject({ _id: first['_id'] });
      expect(await find()).toEqual([{ ...second, lot: 'L1', created: noon, lastUpdated: noon + 5 }]);
    });

    it('keeps one record when the same code is saved twice at once', async () => {
      await Promise.all([save({ code: 'A', qty: 1 }), save({ code: 'A', qty: 2 })]);
      expect(await find()).toHaveLength(1);
    });

    it('lets any number of records do without a code', async () => {
      await save({ qty: 1 });
      await save({ qty: 1 });
      expect(await storage.update({}, { tableName: 'task', record: { qty: 2 } })).toBe(2);
    });

    it('changes nothing when a change would give two records one code', async () => {
      await save({ code: 'A', qty: 1 });
      const b = await save({ code: 'B', qty: 1 });
      const before = await find();
      const change = (conditions: object, record: object) =>
        storage.update({}, { tableName: 'task', conditions: { ...conditions }, record: { ...record } });
      await expect(change({ code: 'B' }, { code: 'A' })).rejects.toThrow('Duplicate entry');
      await expect(change({ qty: 1 }, { code: 'C' })).rejects.toThrow('Duplicate entry');
      await expect(change(b, { code: 'A' })).rejects.toThrow('Duplicate entry');
      await expect(save({ ...b, code: 'A' })).rejects.toThrow('Duplicate entry');
      expect(await find()).toEqual(before);
    });

    it('keeps its indexes whatever a later caller asks for', async () => {
      const names = (options: object) =>
        storage
          .createTable({}, { tableName: 'task', options })
          .then(({ uniqueIndexOptions }) => uniqueIndexOptions.map(({ index }) => index.name));
      expect(await names({ index: [{ fields: ['lot'], name: 'lot', unique: true }] })).toEqual(['Unique_1']);
    });
  });

  it('names unique indexes by their count and lists those with the fewest fields first', async () => {
    const index = [
      { fields: ['a', 'b'], unique: true },
      { fields: ['c'] },
      { fields: ['d'], name: 'code', unique: true },
    ];
    const table = await storage.createTable({}, { tableName: 'task', options: { index } });
    expect(table.db).toBe('alice_%task');
    expect(table.indexOptions.map(({ index }) => index.ddoc)).toEqual([
      undefined,
      'Unique_2_code',
      'Unique_1',
    ]);
    expect(table.uniqueIndexOptions).toEqual([table.indexOptions[1], table.indexOptions[2]]);
  });

  it('refuses to write over a newer record', async () => {
    const record = await save({ qty: 1 });
    const outdated = { ...record };
    await save(Object.assign(record, { qty: 2 }));
    await expect(save(Object.assign(outdated, { qty: 3 }))).rejects.toThrow('changed in the meantime');
    expect(await find()).toMatchObject([{ qty: 2 }]);
  });

  it('stores the copy of a record as a record of its own', async () => {
    const { _rev, ...copy } = await save({ qty: 1 });
    await save(copy);
    expect(await find()).toHaveLength(2);
  });

  it('updates, replaces and deletes what it is asked to, and counts it', async () => {
    const a = await save({ code: 'A', qty: 1 });
    await save({ code: 'B', qty: 5 });
    const tableName = 'task';
    const conditions = { qty: { $lte: 1 } };
    expect(await storage.update({}, { tableName, conditions, record: { _id: 'x', qty: 2 } })).toBe(1);
    expect(await storage.update({}, { tableName, conditions, record: { qty: 3 } })).toBe(0);
    const [stored] = await storage.find({}, { tableName, conditions: { code: 'A' } });
    expect(stored).toMatchObject({ _id: a['_id'], qty: 2 });
    expect(await storage.update({}, { tableName, conditions: stored, record: { lot: 'L1' } })).toBe(1);
    expect(await storage.find({}, { tableName, conditions: { lot: 'L1' } })).toEqual([
      { _id: a['_id'], _rev: 3, lot: 'L1', lastUpdated: noon },
    ]);
    expect(await storage.delete({}, { tableName })).toBe(2);
    expect(await find()).toEqual([]);
  });

  it('deletes the very row that was read, whatever its fields hold', async () => {
    const line = { item: 'I1', received: new Date(noon) };
    await save({ code: 'A', lots: ['L1', 'L2'], lines: [line] });
    await save({ code: 'A', lots: ['L1'], lines: [line] });
    const [read] = await find();
    expect(await storage.delete({}, { tableName: 'task', conditions: read })).toBe(1);
    expect(await find()).toHaveLength(1);
  });

  it('finds and forgets values by their key', async () => {
    await storage.saveKeyValue({}, { key: 'printer', value: { name: 'P1' } });
    expect(await storage.findByKey({}, { key: 'printer' })).toMatchObject([{ value: { name: 'P1' } }]);
    expect(await storage.findByKey({}, { key: 'other' })).toEqual([]);
    expect(await storage.deleteByKey({}, { key: 'printer' })).toBe(1);
  });

  describe('archiving', () => {
    const today = new Date(2026, 2, 20).getTime();
    const saveAt = async (time: number, record: Record<string, unknown>, tableName?: string) => {
      vi.setSystemTime(time);
      await save(record, tableName);
      vi.setSystemTime(noon);
    };

    it.each([
      ['7 days when no unit is given', { duration: 7 }, today - 7 * DAY],
      ['one day when nothing is given', {}, today - DAY],
      ['2 weeks', { duration: 2, durationType: StorageDuration.WEEK }, today - 14 * DAY],
      ['a month', { durationType: StorageDuration.MONTH }, new Date(2026, 1, 20).getTime()],
    ])('moves what nobody has touched for %s', async (_period, options, cut) => {
      await storage.init({}, { options });
      await saveAt(cut, { code: 'old' });
      await saveAt(cut + 1, { code: 'young' });
      await storage.archive({}, { loginName: 'alice' });
      expect(await find()).toMatchObject([{ code: 'young' }]);
      expect(await archived('alice_%task')).toMatchObject([{ code: 'old', created: noon }]);
    });

    it('drops archived records after a second period', async () => {
      await saveAt(today - 8 * DAY, { code: 'old' });
      await storage.archive({}, {});
      vi.setSystemTime(noon + 13 * DAY);
      await storage.archive({}, {});
      expect(await archived('alice_%task')).toHaveLength(1);
      vi.setSystemTime(noon + 15 * DAY);
      await storage.archive({}, {});
      expect(await archived('alice_%task')).toEqual([]);
    });

    it('leaves permanent tables and other operators alone', async () => {
      await storage.createTable({}, { tableName: 'settings', options: { permanent: true } });
      await saveAt(today - 30 * DAY, { code: 'kept' }, 'settings');
      signIn('bob');
      await saveAt(today - 30 * DAY, { code: 'kept' });
      signIn('alice');
      await storage.archive({}, { loginName: 'alice' });
      expect(await find('settings')).toHaveLength(1);
      signIn('bob');
      expect(await find()).toHaveLength(1);
    });

    it('loses nothing when it is cut short', async () => {
      await saveAt(today - 8 * DAY, { code: 'old' });
      const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
        throw new Error('disk full');
      });
      await expect(storage.archive({}, {})).rejects.toThrow('disk full');
      put.mockRestore();
      expect(await find()).toMatchObject([{ code: 'old' }]);
    });
  });
});
