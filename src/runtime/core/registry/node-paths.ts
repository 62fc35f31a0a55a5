import { Injectable } from '@angular/core';

/**
 * A node path such as `Runtime.pub.art.service:showError` names the owner of a node and the node itself: it
 * is split at its first ":", without one at its first ".".
 */
export function parseNodePath(path: string): { parentNodePath: string; name: string } {
  const cut = path.includes(':') ? path.indexOf(':') : path.indexOf('.');
  return { parentNodePath: path.slice(0, Math.max(cut, 0)), name: path.slice(cut + 1) };
}

/** `C` of `A.b:C.d`. */
const parseLeafNodeName = (path: string): string => path.slice(path.lastIndexOf(':') + 1).split('.', 1)[0];

/** `c` of `A.b.c`. */
const parseBranchingNodeName = (path: string): string => path.slice(path.lastIndexOf('.') + 1);

const parseNodeName = (path: string): string =>
  path.includes(':') ? parseLeafNodeName(path) : parseBranchingNodeName(path);

/** `X` of `[X]`. */
const unqualifiedPackage = (text: string): string => text.replace(/^\[(.*)\]$/s, '$1');

@Injectable({ providedIn: 'root' })
export class NodePaths {
  readonly parseNodePath = parseNodePath;
  readonly parseLeafNodeName = parseLeafNodeName;
  readonly parseBranchingNodeName = parseBranchingNodeName;
  readonly parseNodeName = parseNodeName;
  readonly unqualifiedPackage = unqualifiedPackage;
}
