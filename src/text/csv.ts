import { openCSV, type CSVForm } from '../../rows/csv';
import { inPieces } from './inPieces';
import type { Row } from './record';

export async function parseCSVRows(text: string, form?: CSVForm): Promise<Row[]> {
  const { lines, rowsOf } = openCSV(text, form);
  const rows: Row[] = [];
  await inPieces(lines, (piece) => void rows.push(...rowsOf(piece)));
  return rows;
}
