import { getOperationKinds } from '@/api/money/finance';
import { resolveKindCatalog } from '@/api/money/operationKinds';
import { useLoad } from '@/core/screen/useLoad';

/** The server's kinds of operations; the built-in ones until they are read, and when they can't be. */
export const useKindCatalog = () => resolveKindCatalog(useLoad([], getOperationKinds, '').data);
