import { approvals } from './approvals';
import { colleagues } from './colleagues';
import { moments } from './moments';
import { punching } from './punching';
import { punchRules } from './punchRules';
import { reports } from './reports';

/** The office of supplier staff: the work circle, daily reports, approvals, and punching with its rules. */
export const SupplierWorkService = { ...moments, ...reports, ...approvals, ...colleagues, ...punching, ...punchRules };
