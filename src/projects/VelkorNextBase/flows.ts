import { page } from '../warehouse/contracts/page-contracts';
import { flow, projectFlows } from '../warehouse/steps/project-flow';

const ABOUT_PAGE = 'Runtime.pub.page:AboutPage';

const About = flow(() => [page('About_1', ABOUT_PAGE)]);

export class VelkorNextBaseFlow extends projectFlows('VelkorNextBase', { About }) {
  override prepareFlow(): void {
    super.prepareFlow();
    // The menu file names the page where it should name the flow.
    this.flowService.registerFlow(ABOUT_PAGE, () => this.About());
  }
}
