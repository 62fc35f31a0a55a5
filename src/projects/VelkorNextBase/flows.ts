import { page } from '../warehouse/page-contracts';
import { flow, projectFlows } from '../warehouse/project-flow';

const About = flow(() => [page('About_1', 'Runtime.pub.page:AboutPage')]);

export class VelkorNextBaseFlow extends projectFlows('VelkorNextBase', { About }) {}
