import type { Type } from '@angular/core';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { BuiltInComponent, PageInfo } from '@core/registry/markers';
import type { GeneratedPage } from './generated-page';

/** Enters a page of a project under its node path and gives it the helper API. */
export function FlowPage(project: string, name: string) {
  const relative = `KVR.page:${name}`;
  return (type: Type<GeneratedPage>): void => {
    PageInfo(project, relative)(type);
    BuiltInComponent(project, relative)(type);
    RuntimeMixin(type);
  };
}
