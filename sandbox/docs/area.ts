import type { Subject } from '../subject';

export const docs: Subject[] = [];
