/*
 * Maps template names to the components that are opened for them. Three entries share `StoredForm`
 * and differ in their inputs: the fields the form holds and the component drawn as its content.
 * `rowOf` derives the field names and the drawn entries from the same arguments, so the two cannot
 * drift apart.
 */
import { LIST_EXTRA_BUTTONS } from '@core/records/keys';
import type { Entry } from '@pagelets/entry/entry';
import { StoredForm } from '../store/stored-form';
import type { StoredTemplate } from '../store/stored-template';
import { ChartConfigForm } from './chart-config-form';
import { ListExtraButtons } from './list-extra-buttons';
import { ListRowForm } from './list-row-form';
import { PhotoPreview } from './photo-preview';

const key: Entry = { field: '_list_key_', label: 'Key', span: 12, required: true };
const value: Entry = { field: '_list_value_', label: 'Value', span: 12, required: true };

/**
 * `rowOf(key, value)` gives the fields `_list_key_` and `_list_value_`, in the order of the
 * arguments.
 */
const rowOf = (...entries: Entry[]) => ({
  fields: entries.map(({ field }) => field),
  content: ListRowForm,
  contentInputs: { entries },
});

/** What the runtime's own pagelets and services open. */
export const builtInTemplates: readonly StoredTemplate[] = [
  { name: LIST_EXTRA_BUTTONS, component: ListExtraButtons },
  { name: 'FormKeyValue', component: StoredForm, inputs: rowOf(key, value) },
  { name: 'FormPrimitiveValue', component: StoredForm, inputs: { ...rowOf(value), isWatched: false } },
  { name: 'Widget.pub.component:PreviewPhotoComponent', component: PhotoPreview },
  {
    name: 'ChartConfigContentForm',
    component: StoredForm,
    inputs: { fields: ['chartConfig'], content: ChartConfigForm },
  },
];
