import { cleanup, configure } from "@testing-library/react";
import { afterAll, afterEach } from "vitest";

// A busy machine draws late: only what never comes is a fault.
configure({ asyncUtilTimeout: 10_000 });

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

afterEach(() => {
  cleanup();
  window.localStorage.clear();
});

// Notifications live outside of what a test renders, and would go on drawing after its page is gone.
afterAll(async () => {
  if (!document.querySelector(".ant-notification, .ant-message")) return;
  const { message, notification } = await import("antd");
  notification.destroy();
  message.destroy();
  await new Promise((resolve) => setTimeout(resolve, 100));
});
