import { account } from './account/area';
import { admin } from './admin/area';
import { comms } from './comms/area';
import { docs } from './docs/area';
import { equipment } from './equipment/area';
import { materials } from './materials/area';
import { money } from './money/area';
import { people } from './people/area';
import { recognition } from './recognition/area';
import { stock } from './stock/area';
import type { Subject } from './subject';
import { tools } from './tools/area';
import { work } from './work/area';

/** Records are made and routes are tried in this order. */
export const subjects: Subject[] = [
  ...account,
  ...admin,
  ...people,
  ...work,
  ...money,
  ...stock,
  ...materials,
  ...equipment,
  ...tools,
  ...comms,
  ...docs,
  ...recognition,
];
