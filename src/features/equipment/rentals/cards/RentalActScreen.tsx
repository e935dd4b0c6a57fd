/*
 * Opens the shared document card with the rental act's kind.
 */
import { RENTAL_ACT } from './actCard';
import { DocumentCard } from './DocumentCard';

export function RentalActScreen() {
  return <DocumentCard kind={RENTAL_ACT} />;
}
