/*
 * Opens the shared document card with the rental contract's kind.
 */
import { RENTAL_CONTRACT } from './contractCard';
import { DocumentCard } from './DocumentCard';

export function RentalContractScreen() {
  return <DocumentCard kind={RENTAL_CONTRACT} />;
}
