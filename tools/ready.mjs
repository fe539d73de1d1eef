// Ahead of commands that would only say "not found".
import { needNode, needPackages } from './say.mjs';

needNode();
needPackages();
