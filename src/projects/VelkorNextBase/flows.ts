import { page } from '../warehouse/contracts/page-contracts';
import { flow, projectFlows } from '../warehouse/steps/project-flow';

const About = flow(() => [page('About_1', 'Runtime.pub.page:AboutPage')]);

export class VelkorNextBaseFlow extends projectFlows('VelkorNextBase', { About }) {}
