export { CounterpartyHubScreen as default } from '@/features/money/counterparty/CounterpartyHubScreen';
