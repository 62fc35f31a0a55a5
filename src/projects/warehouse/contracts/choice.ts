/** A list from which one row is chosen. It reports a list that holds that very row. */
export interface Choice<Row, More = object> {
  body: { listData: Row[] } & More;
  result: Row[];
}
