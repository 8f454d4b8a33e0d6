/**
 * Page translators put a <font> in the place of each text, while React goes on to write to the text, or looks for
 * its place. So the text comes back before React touches it, and is translated anew.
 */
export function survivePageTranslators() {
  const places = new WeakMap<Node, ChildNode>();
  const taken = new WeakSet<Node>();
  new MutationObserver((records) => {
    for (const { removedNodes, addedNodes, previousSibling, nextSibling } of records) {
      const [text] = removedNodes;
      if (text?.nodeType !== Node.TEXT_NODE) continue;
      // It may have come beside the text, in a step of its own.
      const font = [addedNodes[0], previousSibling, nextSibling].find(
        (node) => node?.nodeName === "FONT" && !taken.has(node),
      );
      if (!font) continue;
      taken.add(font);
      places.set(text, font as ChildNode);
    }
  }).observe(document.body, { childList: true, subtree: true });
  const giveBack = (node: Node | null) => {
    const font = node && places.get(node);
    if (node && font?.parentNode) font.replaceWith(node);
  };
  const { insertBefore, removeChild } = Node.prototype;
  Node.prototype.insertBefore = function <T extends Node>(this: Node, node: T, next: Node | null): T {
    giveBack(next);
    return insertBefore.call(this, node, next) as T;
  };
  Node.prototype.removeChild = function <T extends Node>(this: Node, node: T): T {
    giveBack(node);
    return removeChild.call(this, node) as T;
  };
  const { get, set } = Object.getOwnPropertyDescriptor(Node.prototype, "nodeValue")!;
  Object.defineProperty(Node.prototype, "nodeValue", {
    configurable: true,
    get,
    set(this: Node, value: string) {
      giveBack(this);
      set!.call(this, value);
    },
  });
}
