import type { Type } from '@angular/core';

/** What a browser test can mount by name: a widget itself, or a small component around one. */
export const exhibits: Record<string, () => Promise<Type<unknown>>> = {
  SoundBox: async () => (await import('./sound-box')).SoundBox,
  Chart: async () => (await import('@pagelets/work-chart/work-chart')).WorkChartComponent,
  InspectionForm: async () => (await import('./inspection-form')).InspectionForm,
  LocationList: async () => (await import('./location-list')).LocationList,
  OrderForm: async () => (await import('./order-form')).OrderForm,
  TaskList: async () => (await import('./task-list')).TaskList,
};
