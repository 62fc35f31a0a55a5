import { io } from 'socket.io-client';
import { SocketWorker } from './socket-worker';

const worker = new SocketWorker(io, message => postMessage(message));
addEventListener('message', ({ data }) => void worker.take(data));
