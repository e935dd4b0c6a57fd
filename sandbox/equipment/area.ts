/*
 * Lists the subjects of the equipment area, currently a single one.
 */
import type { Subject } from '../subject';
import { equipmentSubject } from './equipment';

export const equipment: Subject[] = [equipmentSubject];
