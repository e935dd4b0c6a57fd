/*
 * Lists the subjects of the tools area: just one, toolsSubject.
 */
import type { Subject } from '../subject';
import { toolsSubject } from './tools';

export const tools: Subject[] = [toolsSubject];
