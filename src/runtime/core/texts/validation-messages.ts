/** From the key of a validation error to the message that the operator reads, translated when shown. */
export const ValidationMessages: Readonly<Record<string, string>> = {
  required: 'Required',
  number: 'No number',
  enumvalues: 'Value not in allowed list',
  minlength: 'Length of value is under the lower limit',
  maxlength: 'Length of value is above the upper limit',
  minimum: 'Value is under the lower limit',
  maximum: 'Value is above the upper limit',
  pattern: 'Value mismatches the pattern',
  datetime: 'Invalid datetime value',
};
