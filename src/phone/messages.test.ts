import { expect, test, vi } from "vitest";
import { onPackageName } from "./messages";

test("only the page's own window may name the package, also before anybody listens", () => {
  const say = (name: string, source: Window | null) =>
    window.dispatchEvent(new MessageEvent("message", { data: { type: "package", name }, source }));
  say("com.zipparo", null);
  const listener = vi.fn();
  const stop = onPackageName(listener);
  say("live.quenby", document.body.appendChild(document.createElement("iframe")).contentWindow);
  say("com.pellmora.app", window);
  stop();
  say("live.quenby", window);
  expect(listener.mock.calls).toEqual([["com.zipparo"], ["com.pellmora.app"]]);
});
