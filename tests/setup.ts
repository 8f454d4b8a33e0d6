import { act, cleanup, configure } from "@testing-library/react";
import reactDom, { type Root } from "react-dom/client";
import { afterAll, afterEach, vi } from "vitest";

// A busy machine draws late: only what never comes is a fault. It is named without all that the page has instead.
configure({ asyncUtilTimeout: 10_000, getElementError: (message) => new Error(message ?? "") });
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

afterEach(async () => {
  cleanup();
  window.localStorage.clear();
  if (document.querySelector(".ant-notification-notice")) await closeNotices();
});

/** The next test would still read them: without a browser their way out ends only when that is said. */
async function closeNotices() {
  const { notification } = await import("antd");
  await act(async () => notification.destroy());
  for (const end of ["transitionend", "animationend"])
    for (const notice of document.querySelectorAll("[class*=-leave]"))
      await act(async () => void notice.dispatchEvent(new Event(end, { bubbles: true })));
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
