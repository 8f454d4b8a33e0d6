import { expect, test, vi } from "vitest";
import { onBackButton, onPackageName } from "./messages";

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

test("the phone's Back is heard, and no page in a frame can press it", () => {
  const goBack = vi.fn();
  onBackButton(goBack);
  const frame = document.body.appendChild(document.createElement("iframe")).contentWindow;
  const say = (type: string, source: Window | null) =>
    window.dispatchEvent(new MessageEvent("message", { data: { type }, source }));
  say("back", frame);
  say("signedin", window);
  expect(goBack).not.toHaveBeenCalled();
  say("back", window);
  expect(goBack).toHaveBeenCalledOnce();
});
