import { Children, Fragment, isValidElement, type Key, type ReactElement, type ReactNode } from "react";

interface Found<Props> {
  type: ReactElement["type"];
  key: Key;
  props: Props;
}

/** The elements among children, those in fragments included, with the keys that the page gave them. */
export function elementsOf<Props>(children: ReactNode): Found<Props>[] {
  const found: ReactElement<Props>[] = [];
  const collect = (nodes: ReactNode) =>
    Children.forEach(nodes, (node) => {
      if (!isValidElement<Props & { children?: ReactNode }>(node)) return;
      if (node.type === Fragment) collect(node.props.children);
      else found.push(node);
    });
  collect(children);
  return found.map(({ type, key, props }, index) => ({ type, key: key ?? String(index), props }));
}
