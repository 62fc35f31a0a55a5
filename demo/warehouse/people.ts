/** Those who run their warehouses on this server. Each has records of its own, so training spoils nothing. */
export const customers = [
  { id: 'NORTH', name: 'Cold Store North' },
  { id: 'TRAINING', name: 'Cold Store North, training' },
];

export interface Operator {
  loginName: string;
  password: string;
  warehouses: string[];
  /** Whose stock the operator may see and move. */
  companies: string[];
}

export const operators: Operator[] = [
  { loginName: 'l.chen', password: 'demo', warehouses: ['W1'], companies: ['FJORD', 'GREEN'] },
  {
    loginName: 'm.berger',
    password: 'demo',
    warehouses: ['W1', 'W2'],
    companies: ['FJORD', 'GREEN', 'POLAR', 'DONGHAI', 'LANTERN'],
  },
];
