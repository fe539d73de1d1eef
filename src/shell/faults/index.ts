export { cleanForReport } from './clean-for-report';
export { prepareErrorInformation } from './error-information';
export { type Fault, sendFault } from './send-fault';
