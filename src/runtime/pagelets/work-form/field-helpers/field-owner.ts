import type { WatchedHolder } from '@core/holders/watched-holder';
import type { PageletBase } from '@core/pages/pagelet-base';
import type { Publisher } from '../../configuration';
import type { ListItemOwner } from '../../list-items';

/** The form, as the helpers of its fields see it. */
export interface FieldOwner extends ListItemOwner, Pick<PageletBase, 'onHandle' | 'showCodeEditor'> {
  /** Another one with every body. */
  readonly holder: WatchedHolder;
  readonly propertyPath: string;
  readonly pageletPublisher?: Publisher;
}
