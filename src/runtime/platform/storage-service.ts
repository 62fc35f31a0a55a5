import { inject } from '@angular/core';
import type { Selector } from '@core/conditions/selector-matcher';
import { StorageDuration } from '@core/records/events';
import { BuiltIn, BuiltInMethod, optional, required } from '@core/registry/markers';
import { ServiceBase } from '@core/registry/service-base';
import { registerService } from '@core/registry/service-registry';
import { AppState } from '@core/state/app-state';
import { startOfDay, sub } from 'date-fns';
import { isNil, omitBy } from 'es-toolkit';
import { sortBy } from 'es-toolkit/array';
import { DocumentStore, type DocumentDatabase, type StoredDocument } from './document-store';
import {
  defineIndexes,
  hasDuplicates,
  isUnique,
  keyIn,
  type IndexDefinition,
  type IndexItem,
} from './index-definitions';

/** How long a record that nobody touches stays in its table, and then once more in the archive. */
export interface StorageOptions {
  duration?: number;
  durationType?: StorageDuration;
}

export interface TableOptions {
  /** A permanent table is never archived. */
  permanent?: boolean;
  /** Only tables of "idb", the usual one, are archived. */
  adapter?: string;
  index?: IndexItem[];
}

export interface TableHandle {
  /** The table's name in the document store. */
  db: string;
  /** Those with the fewest fields first. */
  indexOptions: IndexDefinition[];
  uniqueIndexOptions: IndexDefinition[];
}

/** What the list of tables holds of each; kept under the table's full name. */
interface TableEntry extends StoredDocument {
  tableName: string;
  loginName: string;
  permanent: boolean;
  indexOptions: IndexDefinition[];
}

type Fields = Record<string, unknown>;

const TABLES = 'system.tables';
const KEY_VALUES = 'keyValues';

const periodUnits = {
  [StorageDuration.DAY]: 'days',
  [StorageDuration.WEEK]: 'weeks',
  [StorageDuration.MONTH]: 'months',
};

const tableName = optional('tableName', 'string');
const conditions = optional('conditions', 'object');
const record = required('record', 'object');
const key = required('key', 'string');

const isStored = (fields?: Fields | null): fields is StoredDocument => Boolean(fields?._id && fields._rev);

/** Copies fields over a stored row, which stays the row it is; over none they make a new one. */
const changeRow = ({ _id, _rev, ...row }: Partial<StoredDocument>, fields: Fields) => ({
  ...row,
  ...fields,
  _id,
  _rev,
});

/** Enters a table in the list of tables. The indexes it once got stand, whatever is asked for later. */
async function openTable(
  tables: DocumentDatabase,
  loginName: string,
  tableName: string,
  options?: TableOptions | null,
): Promise<TableHandle> {
  const { permanent = false, adapter = 'idb', index = [] } = omitBy(options ?? {}, isNil);
  const known = (await tables.get(tableName)) as TableEntry | undefined;
  let indexOptions = known?.indexOptions ?? [];
  if (!known || (!indexOptions.length && index.length)) {
    indexOptions = defineIndexes(index);
    await tables.write({
      ...(known ?? { _id: tableName, tableName, loginName, permanent: permanent || adapter !== 'idb' }),
      indexOptions,
    });
  }
  indexOptions = sortBy(indexOptions, [({ index }) => index.fields.length]);
  return { db: tableName, indexOptions, uniqueIndexOptions: indexOptions.filter(isUnique) };
}

/** The stored row that a new record stands for, by the first unique index in which the record has a key. */
async function findTwin(records: DocumentDatabase, { uniqueIndexOptions }: TableHandle, record: Fields) {
  const index = uniqueIndexOptions.find(definition => keyIn(definition, record));
  return index && (await records.find()).find(row => keyIn(index, row) === keyIn(index, record));
}

async function writeRows(
  records: DocumentDatabase,
  { uniqueIndexOptions }: TableHandle,
  changed: Partial<StoredDocument>[],
): Promise<StoredDocument[]> {
  if (uniqueIndexOptions.length) {
    const changedIds = new Set(changed.map(row => row._id));
    const others = (await records.find()).filter(row => !changedIds.has(row._id));
    if (hasDuplicates(changed, others, uniqueIndexOptions)) throw new Error('Duplicate entry');
  }
  return Promise.all(changed.map(row => records.write(row)));
}

/**
 * Small tables of records that stay on the device. Each belongs to the operator who is signed in. Every
 * call is one transaction, so that what it has checked still holds when it writes.
 */
@BuiltIn('Runtime', 'pub.crossplatform.storage.service')
export class StorageService extends ServiceBase {
  private readonly appState = inject(AppState);
  private readonly store = inject(DocumentStore);
  private storageOptions?: StorageOptions;

  /** Comes before every other call. */
  @BuiltInMethod('创建表', [required('options', 'object')])
  async init(_message: unknown, { options }: { options: StorageOptions }): Promise<void> {
    options.duration ||= 1;
    await this.store.open();
    this.storageOptions = options;
  }

  /** A table known to the device keeps the indexes it has, whatever `options` says. */
  @BuiltInMethod(
    '创建表',
    [optional('loginName', 'string'), required('tableName', 'string'), optional('options', 'object')],
    { type: 'object', desc: '表对象' },
  )
  createTable(
    _message: unknown,
    body: { tableName: string; options?: TableOptions | null },
  ): Promise<TableHandle> {
    return this.inTable(body.tableName, async (_records, table) => table, body.options);
  }

  /** Moves records that nobody has touched for one period into the archive, and drops them after another. */
  @BuiltInMethod('归档历史数据', [optional('loginName', 'string')])
  async archive(_message: unknown, { loginName }: { loginName?: string }): Promise<void> {
    const { owner, duration, durationType } = this.session;
    const period = { [periodUnits[durationType ?? StorageDuration.DAY]]: duration };
    const cut = sub(startOfDay(Date.now()), period);
    const archiveCut = sub(cut, period);
    const tables = await this.store.transact(database =>
      database(TABLES).find({ loginName: loginName || owner, permanent: false }),
    );
    for (const { tableName } of tables) {
      await this.store.transact(async database => {
        const records = database(String(tableName));
        const archive = database(`${tableName}_Archive`);
        for (const { _id } of await archive.findUntil('created', archiveCut.getTime())) {
          await archive.remove(_id);
        }
        for (const { _id, _rev, ...record } of await records.findUntil('lastUpdated', cut.getTime())) {
          await records.remove(_id);
          await archive.write({ ...record, created: Date.now() });
        }
      });
    }
  }

  /** Writes a record that was read before, else the one with the same unique key, else a new one. */
  @BuiltInMethod('新增或保存数据', [tableName, record])
  async save(
    _message: unknown,
    { tableName, record }: { tableName?: string; record: Fields },
  ): Promise<void> {
    record.lastUpdated = Date.now();
    const { _id, _rev } = await this.inTable(tableName, async (records, table) => {
      const row = isStored(record) ? record : await findTwin(records, table, record);
      if (!row) record.created = record.lastUpdated;
      const [written] = await writeRows(records, table, [changeRow(row ?? {}, record)]);
      return written;
    });
    Object.assign(record, { _id, _rev });
  }

  @BuiltInMethod('查找', [tableName, conditions])
  find(
    _message: unknown,
    body: { tableName?: string; conditions?: Selector | null },
  ): Promise<StoredDocument[]> {
    return this.inTable(body.tableName, records => records.find(body.conditions));
  }

  /** Conditions that are a stored record replace it whole; any others change the records that meet them. */
  @BuiltInMethod('更新数据', [tableName, conditions, record])
  async update(
    _message: unknown,
    { tableName, conditions, record }: { tableName?: string; conditions?: Selector | null; record: Fields },
  ): Promise<number> {
    record.lastUpdated = Date.now();
    return this.inTable(tableName, async (records, table) => {
      const rows = isStored(conditions)
        ? [{ _id: conditions._id, _rev: conditions._rev }]
        : await records.find(conditions);
      await writeRows(
        records,
        table,
        rows.map(row => changeRow(row, record)),
      );
      return rows.length;
    });
  }

  @BuiltInMethod('删除数据', [required('tableName', 'string'), conditions])
  delete(_message: unknown, body: { tableName: string; conditions?: Selector | null }): Promise<number> {
    return this.inTable(body.tableName, async records => {
      const rows = await records.find(body.conditions);
      for (const { _id } of rows) await records.remove(_id);
      return rows.length;
    });
  }

  @BuiltInMethod('保存键值对', [key, required('value', 'object')])
  saveKeyValue(message: unknown, { key, value }: { key: string; value: unknown }): Promise<void> {
    return this.save(message, { tableName: KEY_VALUES, record: { key, value } });
  }

  @BuiltInMethod('按键值查找', [key])
  findByKey(message: unknown, { key }: { key: string }): Promise<StoredDocument[]> {
    return this.find(message, { tableName: KEY_VALUES, conditions: { key } });
  }

  @BuiltInMethod('按键值删除', [key])
  deleteByKey(message: unknown, { key }: { key: string }): Promise<number> {
    return this.delete(message, { tableName: KEY_VALUES, conditions: { key } });
  }

  private get session(): StorageOptions & { owner: string } {
    const { loginUser } = this.appState;
    if (!this.storageOptions || !loginUser) throw new Error('The local tables open with the sign-in');
    return { ...this.storageOptions, owner: loginUser.loginName };
  }

  /** Runs `work` on one of the operator's tables, which enters the list of tables when it is new. */
  private async inTable<T>(
    name: string | null | undefined,
    work: (records: DocumentDatabase, table: TableHandle) => Promise<T>,
    options?: TableOptions | null,
  ): Promise<T> {
    const { owner } = this.session;
    const db = `${owner}_%${name ?? ''}`;
    return this.store.transact(async database =>
      work(database(db), await openTable(database(TABLES), owner, db, options)),
    );
  }
}

export const STORAGE_SERVICE = registerService(
  'Runtime.pub.crossplatform.storage.service',
  () => new StorageService(),
);
