import { buildReportXlsxBase64 } from '@/reports/writers/reportWorkbook';

import { sumOf } from '../listPages';
import type { Records } from '../records/records';

/** The routes and expenses of an owner's trucks as a file, or null when nobody has the name. */
export async function truckOwnerReport(records: Records, ownerName: string, format: string) {
  const owner = records.owners.find(({ full_name }) => full_name.toLowerCase() === ownerName.toLowerCase());
  if (!owner) return null;
  const truckIds = records.trucks.filter(({ owner_id }) => owner_id === owner.id).map(({ id }) => id);
  const routes = records.routes.filter(({ truck_id }) => truckIds.includes(truck_id));
  const costs = routes.map(({ id }) =>
    sumOf(
      records.expenses.filter(({ route_id }) => route_id === id),
      ({ total_amount }) => total_amount,
    ),
  );
  const rows = routes.map((route, index) => [
    route.start_date,
    route.truck_registration_number,
    route.route_name,
    costs[index],
  ]);
  const name = owner.full_name.replaceAll(' ', '_');
  const file =
    format === 'pdf'
      ? {
          filename: `${name}.pdf`,
          content_type: 'application/pdf',
          content_base64: btoa(onePagePdf([owner.full_name, ...rows.slice(0, 40).map((row) => row.join('   '))])),
        }
      : {
          filename: `${name}.xlsx`,
          content_type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
          content_base64: await buildReportXlsxBase64([
            { name: 'Routes', rows: [['Date', 'Truck', 'Route', 'Expenses (TZS)'], ...rows] },
          ]),
        };
  return { ...file, owner_name: owner.full_name, missing_route_expense_count: costs.filter((cost) => !cost).length };
}

/** Plain lines of Latin text without brackets. */
function onePagePdf(lines: readonly string[]): string {
  const text = `BT /F1 10 Tf 40 800 Td 14 TL ${lines.map((line) => `(${line}) Tj T*`).join(' ')} ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${text.length}>>stream\n${text}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ];
  let pdf = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = pdf.length;
    pdf += `${index + 1} 0 obj ${object}\nendobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}`;
  return `${pdf}${table}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${pdf.length}\n%%EOF`;
}
