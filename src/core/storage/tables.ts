import type { SqlValue } from '@/platform/database';
import type { Data } from '../answer';
import { formatJsonValue } from '../utils/records';

export interface TableColumn {
  field: string;
  type: string;
  isPrimary?: boolean;
}

export interface TableConfig {
  dbId: number;
  name: string;
  /** The row's fields with their defaults, in the order in which an insert names them. */
  model: Data;
  express: TableColumn[];
}

export interface Result<T = string> {
  success: boolean;
  message: T;
}

export interface SqlResult extends Result {
  sql: string;
  sqlParams: SqlValue[];
}

/** A further condition: its text with "?" in place of every value. */
export interface ExtraCondition {
  sql: string;
  params: unknown[];
}

interface ConditionParts {
  fields: string;
  values: string;
  params: SqlValue[];
  formats: string;
}

const NO_TABLE = '不存在的表名!';
const MARK = '[#]';
const OPERATORS = ['=', '!=', '<>', '<', '<=', '>', '>=', 'like'];

const columns = (type: string, names: string): TableColumn[] => names.split(' ').map((field) => ({ field, type }));
const ints = (names: string) => columns('int', names);
const texts = (names: string) => columns('string', names);

function defineTables(): Record<string, TableConfig> {
  const tables: Record<string, TableConfig> = Object.create(null);
  const define = (name: string, model: Data, ...express: TableColumn[][]) => {
    const id = { field: 'Id', type: 'int', isPrimary: true };
    tables[name] = { dbId: 0, name, model: { id: 0, ...model }, express: [id, ...express.flat()] };
  };
  const entry = { key: '', value: '', module: '', expire: '' };

  define('user', entry, texts('module key value expire'));
  define(
    'users',
    {
      name: '',
      userName: '',
      siteName: '',
      fkFlag: 0,
      fkId: 0,
      user: '',
      dns: '',
      proprietor: 0,
      proprietorId: 0,
      apiDomain: '',
      h5Domain: '',
      domain: '',
      token: '',
      expire: '',
      lasted: 0,
    },
    ints('fkFlag fkId'),
    texts('name userName siteName user dns'),
    ints('proprietor proprietorId'),
    texts('apiDomain h5Domain domain token expire'),
    ints('lasted'),
  );
  define(
    'config',
    { proprietor: '', proprietorId: '', fkFlag: '', fkId: 0, fkWay: 0, type: '', key: '', value: '', addTime: '' },
    ints('proprietor proprietorId fkFlag fkId fkWay'),
    texts('type key value addTime'),
  );
  define(
    'logger',
    { fkFlag: '', fkId: 0, fkWay: 0, message: '', module: '', status: 0, addTime: '' },
    ints('fkFlag fkId fkWay status'),
    texts('message module addTime'),
  );
  define('cache_data', entry, texts('module key value expire'));
  define('cache_product', entry, texts('module key value expire'));
  define(
    'cart',
    {
      fkFlag: 0,
      fkId: 0,
      userId: 0,
      userName: '',
      cartId: 0,
      productId: 0,
      goodsId: 0,
      productName: '',
      goodsName: '',
      specValue: '',
      quantity: 0,
      unit: '',
      auxUnit: '',
      auxQty: 0,
      auxRate: 1,
    },
    ints('fkFlag fkId userId'),
    texts('userName'),
    ints('cartId productId goodsId'),
    texts('productName goodsName specValue'),
    columns('double', 'quantity'),
    texts('unit auxUnit'),
    columns('double', 'auxQty'),
    ints('auxRate'),
  );
  return tables;
}

const columnTypes: Record<string, string> = {
  int: 'INTEGER',
  long: 'INTEGER',
  string: 'VARCHAR(255)',
  text: 'Text',
  float: 'FLOAT',
  double: 'DOUBLE',
  decimal: 'DOUBLE',
  date: 'DATETIME',
  datetime: 'DATETIME',
};

function columnType({ type, isPrimary }: TableColumn): string | undefined {
  if (isPrimary) return 'INTEGER PRIMARY KEY AUTOINCREMENT';
  const name = type.toLowerCase();
  return /^(decimal|n?varchar)\(/.test(name) ? name : columnTypes[name];
}

/** The columns by name, each as a statement describes it. */
const describeColumns = ({ express }: TableConfig) =>
  express.flatMap((column) => {
    const type = columnType(column);
    return type ? [[column.field, `${column.field} ${type}`] as const] : [];
  });

/** "[#]", operator, "[#]", value: a value that is compared otherwise than with "=". */
function readMarker(value: unknown): { operator: string; value: unknown } {
  if (typeof value === 'string' && value.startsWith(MARK)) {
    const [, name, text] = value.split(MARK);
    const operator = name.toLowerCase() || '=';
    if (text !== undefined && OPERATORS.includes(operator)) return { operator, value: text };
  }
  return { operator: '=', value };
}

const configs = (): Record<string, TableConfig> => {
  sqliteConfig.tableConfigs ??= defineTables();
  return sqliteConfig.tableConfigs;
};
const find = (table: string): TableConfig | undefined => configs()[(table ?? '').toLowerCase()];

const toResult = (ok: unknown, message = ''): Result => ({ success: ok === true || ok === 1, message });
const sqlResult = (ok: boolean, message = '', sql = '', sqlParams: SqlValue[] = []): SqlResult => ({
  ...toResult(ok, message),
  sql,
  sqlParams,
});
const parseValue = (value: unknown): SqlValue => formatJsonValue(value) ?? null;

/** The values that the table has a field for, under the field's own name and in its order. */
function cloneModel(table: string, values: Data): Data {
  const names = new Map(Object.keys(values).map((key) => [key.toLowerCase(), key]));
  const row: Data = {};
  for (const field of Object.keys(sqliteConfig.getModel(table))) {
    const value = values[field] ?? values[names.get(field.toLowerCase()) ?? field] ?? undefined;
    if (value !== undefined) row[field] = value;
  }
  return row;
}

/** Splits the operators off the values of a condition. */
function parseModel(values: Data): { model: Data; operators: Record<string, string> } {
  const model: Data = {};
  const operators: Record<string, string> = {};
  for (const key of Object.keys(values)) {
    const marker = readMarker(values[key]);
    model[key] = marker.value;
    operators[key] = marker.operator;
  }
  return { model, operators };
}

/** Joined with "AND" the values are conditions and may carry operators; in a list every value stands as it is. */
function convertCondition(values: Data, separator = ',', exclude = ''): ConditionParts {
  const left = exclude.split(',');
  const keys = Object.keys(values).filter((key) => !left.includes(key));
  const { model, operators } = separator === 'AND' ? parseModel(values) : { model: values, operators: {} as Data };
  return {
    fields: keys.join(','),
    values: keys.map(() => '?').join(', '),
    params: keys.map((key) => (operators[key] === 'like' ? `%${parseValue(model[key])}%` : parseValue(model[key]))),
    formats: keys.map((key) => `${key} ${operators[key] ?? '='} ?`).join(` ${separator} `),
  };
}

const conditions = (table: string, where: Data) => convertCondition(cloneModel(table, where), 'AND');

/** No condition means every row; one that names only unknown or missing fields stays open, and SQLite refuses it. */
function filter(table: string, where: Data): [clause: string, params: SqlValue[]] {
  const { formats, params } = conditions(table, where);
  return [Object.keys(where).length ? ` WHERE ${formats}` : '', params];
}

const statement = (table: string, sql: (name: string) => string, params: SqlValue[]): SqlResult => {
  const config = find(table);
  return config ? sqlResult(true, '', sql(config.name), params) : sqlResult(false, NO_TABLE);
};

/** The local tables, and every statement that runs against them. Values are always bound, never written into it. */
export const sqliteConfig = {
  tableConfigs: null as Record<string, TableConfig> | null,
  getTableConfigs: configs,

  getModel: (table: string): Data => find(table)?.model ?? {},

  getCreateTableSql(table: string): string | Result {
    const config = find(table);
    if (!config) return toResult(false, NO_TABLE);
    const list = describeColumns(config).map(([, text]) => text);
    if (!list.length) return toResult(false, '未指定表字段!');
    return `CREATE TABLE IF NOT EXISTS ${config.name} (${list.join(',')});`;
  },

  /** For what a table that an earlier release has made lacks; `there` names its columns. */
  getAddColumnSqls(table: string, there: readonly string[]): string[] {
    const known = new Set(there.map((name) => name.toLowerCase()));
    const missing = describeColumns(configs()[table]).filter(([name]) => !known.has(name.toLowerCase()));
    return missing.map(([, text]) => `ALTER TABLE ${table} ADD COLUMN ${text}`);
  },

  getInsertSql(table: string, values: Data): SqlResult {
    const row = convertCondition(cloneModel(table, values), ',', 'id');
    return statement(table, (name) => `INSERT INTO ${name} (${row.fields}) VALUES(${row.values})`, row.params);
  },

  getUpdateSql(table: string, values: Data, where: Data): SqlResult {
    // A row keeps its key: records made for an insert carry `id` 0.
    const set = convertCondition(cloneModel(table, values), ',', 'id');
    const { formats, params } = conditions(table, where);
    return statement(table, (name) => `UPDATE ${name} SET ${set.formats} WHERE ${formats}`, [...set.params, ...params]);
  },

  getDeleteSql(table: string, where: Data): SqlResult {
    const { formats, params } = conditions(table, where);
    return statement(table, (name) => `DELETE FROM ${name} WHERE ${formats}`, params);
  },

  getSearchSql(table: string, where: Data = {}): SqlResult {
    const [clause, params] = filter(table, where);
    return statement(table, (name) => `SELECT * FROM ${name}${clause}`, params);
  },

  /** One page of rows; `start` is the position of its first row, counted from 1, and 0 reads every row. */
  getPageSql(
    table: string,
    where: Data = {},
    order: Data = {},
    start = 0,
    size = 10,
    extra?: ExtraCondition | null,
  ): SqlResult {
    const [clause, params] = filter(table, where);
    const further = extra?.sql ? ` ${clause ? 'AND' : 'WHERE'} (${extra.sql})` : '';
    const sorted = Object.keys(order).flatMap((key) => {
      const [column] = Object.keys(cloneModel(table, { [key]: 1 }));
      return column ? `${column} ${order[key] === 'asc' ? 'asc' : 'desc'}` : [];
    });
    const sorting = sorted.length ? ` ORDER BY ${sorted.join(',')}` : '';
    const limit = start > 0 ? ` LIMIT ${Math.trunc(start) - 1},${Math.trunc(size) || 10}` : '';
    return statement(table, (name) => `SELECT * FROM ${name}${clause}${further}${sorting}${limit};`, [
      ...params,
      ...(further ? (extra?.params ?? []).map(parseValue) : []),
    ]);
  },
};
