import { act, cleanup, configure } from "@testing-library/react";
import reactDom, { type Root } from "react-dom/client";
import { afterAll, afterEach, vi } from "vitest";

/** What isn't there is named in a line, without all that the page has instead, and with the test's own line below. */
function getElementError(message: string | null) {
  const error = new Error(message?.split("\n\nHere are the ")[0]);
  // By this name the library knows what was waited for in vain.
  error.name = "TestingLibraryElementError";
  Error.captureStackTrace(error, getElementError);
  return error;
}
// A busy machine draws late: only what never comes is a fault.
configure({ asyncUtilTimeout: 10_000, getElementError });
const { waitFor } = vi;
vi.waitFor = (callback, options = 10_000) => waitFor(callback, options);

// What jsdom leaves out and the control kit asks for.
window.matchMedia ??= ((query: string) => ({
  matches: false,
  media: query,
  addEventListener() {},
  removeEventListener() {},
  addListener() {},
  removeListener() {},
})) as unknown as typeof window.matchMedia;
window.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
};

Element.prototype.scrollIntoView ??= () => {};
window.IntersectionObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
} as unknown as typeof IntersectionObserver;

// As in a browser, what is disabled takes neither a press nor letters.
for (const deed of ["click", "mousedown", "input", "change"])
  window.addEventListener(
    deed,
    (event) => {
      if ((event.target as Element).closest?.(":disabled")) event.stopImmediatePropagation();
    },
    true,
  );

// The pseudo-elements of which the control kit asks are unknown here, and each question would be a line on the console.
const { getComputedStyle } = window;
window.getComputedStyle = (element) => getComputedStyle(element);

const notices = ".ant-notification-notice";
const { setTimeout: realTimeout } = globalThis;

afterEach(async () => {
  cleanup();
  // A question stands outside the page, and the next test would still read it.
  for (const question of document.querySelectorAll(".ant-modal-root")) question.parentElement!.remove();
  window.localStorage.clear();
  if (document.querySelector(notices)) await closeNotices();
});

/** The next test would still read them: without a browser their way out ends only when that is said. */
async function closeNotices() {
  const { notification } = await import("antd");
  // It begins some frames later, whatever clock the test has left.
  const { requestAnimationFrame } = window;
  window.requestAnimationFrame = (draw) => Number(realTimeout(() => draw(0)));
  await act(async () => notification.destroy());
  for (let turn = 0; turn < 10 && document.querySelector(notices); turn++)
    await act(async () => {
      await new Promise((resolve) => realTimeout(resolve));
      for (const notice of document.querySelectorAll(notices))
        notice.dispatchEvent(new Event("transitionend"));
    });
  window.requestAnimationFrame = requestAnimationFrame;
}

// The control kit draws notifications and questions in roots of its own, which it never gives up.
// Closing them is not enough: without a browser their way out never ends, and they go on drawing.
const roots: Root[] = [];
const { createRoot } = reactDom;
reactDom.createRoot = (...args) => {
  const root = createRoot(...args);
  roots.push(root);
  return root;
};

// The window is taken away after the last test of a file, and React fails if it still has work then.
afterAll(async () => {
  vi.useRealTimers();
  act(() => {
    for (const root of roots) root.unmount();
  });
  // What was queued may queue more. Turns are counted, not time, so a busy machine makes no difference.
  for (let turn = 0; turn < 10; turn++) await new Promise((resolve) => setTimeout(resolve));
});
