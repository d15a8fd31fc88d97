import type { InsightCapability } from '@/records/insights';
import type { Data } from '../core/data';
import type { Feature } from '../core/feature';
import { denied } from '../core/refusal';
import { get } from '../core/route';
import { customersReport } from './customers';
import { employeesReport } from './employees';
import { expensesReport } from './expenses';
import { overviewReport } from './overview';
import { salesReport } from './sales';
import { queryOf, type ReportScope, scopeOf } from './scope';
import { suppliersReport } from './suppliers';

/** A report for users who may see its figures. Without `needs`, the right to any figure is enough. */
const report = (name: string, compute: (data: Data, scope: ReportScope) => unknown, needs?: InsightCapability) =>
  get(`/organizations/:organizationId/insights/${name}/`, { access: 'insights.view' }, (call) => {
    const scope = scopeOf(call, queryOf(call.url));
    if (needs ? !scope.sees[needs] : !Object.values(scope.sees).includes(true)) throw denied();
    return compute(call.data, scope);
  });

export const insights: Feature = {
  routes: [
    report('overview', overviewReport),
    report('sales', salesReport, 'sales'),
    report('expenses', expensesReport, 'expenses'),
    report('customers', customersReport, 'customer_metrics'),
    report('employees', employeesReport, 'employee_metrics'),
    report('suppliers', suppliersReport, 'supplier_metrics'),
  ],
};
