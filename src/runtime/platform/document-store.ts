import { Injectable, inject } from '@angular/core';
import { matches, type Selector } from '@core/conditions/selector-matcher';
import { Logger } from '@core/logger';
import { errorText } from '@core/records/reply';
import { AppConfig } from '@core/state/app-config';
import { openDB, type DBSchema, type IDBPDatabase, type IDBPObjectStore } from 'idb';
import { defer, firstValueFrom, timeout } from 'rxjs';
import { v4 as uuid } from 'uuid';

/** A record as the store keeps it. */
export interface StoredDocument {
  _id: string;
  /** Counts the writes; a write must name the revision it has read. */
  _rev: number;
  /** Both in milliseconds since the epoch. */
  lastUpdated?: number;
  created?: number;
  [field: string]: unknown;
}

type Stamp = 'lastUpdated' | 'created';

/**
 * All databases share one object store: their name is the first part of every key, so a new one needs no
 * upgrade and no connection of its own, and one transaction can span several.
 */
interface Schema extends DBSchema {
  documents: {
    key: [db: string, id: string];
    value: { db: string; doc: StoredDocument };
    indexes: Record<Stamp, [db: string, time: number]>;
  };
}

/** One named database inside a running transaction. */
export class DocumentDatabase {
  constructor(
    private readonly documents: IDBPObjectStore<Schema, ['documents'], 'documents', 'readwrite'>,
    private readonly name: string,
  ) {}

  async get(id: string): Promise<StoredDocument | undefined> {
    return (await this.documents.get([this.name, id]))?.doc;
  }

  async find(selector?: Selector | null): Promise<StoredDocument[]> {
    // A list sorts behind every text, which makes [] the end of this database's keys.
    const entries = await this.documents.getAll(IDBKeyRange.bound([this.name], [this.name, []]));
    return entries.map(({ doc }) => doc).filter(matches(selector));
  }

  /** The documents whose stamp lies at or before `time`. */
  async findUntil(stamp: Stamp, time: number): Promise<StoredDocument[]> {
    const range = IDBKeyRange.bound([this.name], [this.name, time]);
    return (await this.documents.index(stamp).getAll(range)).map(({ doc }) => doc);
  }

  /** Inserts a document without a revision, and replaces one whose revision is still the stored one. */
  async write({ _id = uuid(), _rev, ...fields }: Partial<StoredDocument>): Promise<StoredDocument> {
    if ((await this.get(_id))?._rev !== _rev) throw new Error('The record was changed in the meantime');
    const doc = { ...fields, _id, _rev: (_rev ?? 0) + 1 };
    await this.documents.put({ db: this.name, doc });
    return doc;
  }

  async remove(id: string): Promise<void> {
    await this.documents.delete([this.name, id]);
  }
}

/** Named databases of plain records, kept on the device. */
@Injectable({ providedIn: 'root' })
export class DocumentStore {
  private readonly config = inject(AppConfig);
  private readonly logger = inject(Logger);
  private connection?: Promise<IDBPDatabase<Schema>>;

  /** A device that is out of order may have no storage, refuse it, or never answer. */
  open(): Promise<IDBPDatabase<Schema>> {
    const opening = defer(() => this.connect()).pipe(timeout(1000 * this.config.shortTimeout));
    return (this.connection ??= firstValueFrom(opening).catch(failure => {
      this.connection = undefined;
      this.logger.error(errorText(failure));
      throw new Error('The storage of this device cannot be opened');
    }));
  }

  /**
   * Runs `work` as one transaction: all of its writes are kept, or none. It may await nothing but the
   * databases it is given, since the browser closes a transaction that has nothing to do.
   */
  async transact<T>(work: (database: (name: string) => DocumentDatabase) => Promise<T>): Promise<T> {
    const transaction = (await this.open()).transaction('documents', 'readwrite');
    const [result] = await Promise.all([
      work(name => new DocumentDatabase(transaction.store, name)).catch(failure => {
        try {
          transaction.abort();
        } catch {
          // The browser has ended it already, and `failure` says why.
        }
        throw failure;
      }),
      transaction.done,
    ]);
    return result;
  }

  private connect(): Promise<IDBPDatabase<Schema>> {
    return openDB('terminal', 1, {
      upgrade(database) {
        const documents = database.createObjectStore('documents', { keyPath: ['db', 'doc._id'] });
        documents.createIndex('lastUpdated', ['db', 'doc.lastUpdated']);
        documents.createIndex('created', ['db', 'doc.created']);
      },
      terminated: () => (this.connection = undefined),
    });
  }
}
