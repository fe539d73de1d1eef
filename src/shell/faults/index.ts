export { cleanForReport } from './clean-for-report';
export { type Fault, sendFault } from './send-fault';
