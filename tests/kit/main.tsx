import { type ComponentType, StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { createHashRouter, RouterProvider } from "react-router";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import "./page.css";

/**
 * A file in sections/ is a section: its default export is drawn under the file's name.
 * ?only=controls,text draws these sections alone.
 */
const sections = Object.entries(import.meta.glob<{ default: ComponentType }>("./sections/*.tsx")).map(
  ([file, load]) => ({ name: file.slice("./sections/".length, -".tsx".length), load }),
);
const only = new URLSearchParams(window.location.search).get("only")?.split(",");

// A section that is not drawn is not loaded either: a fault in one never stops the work on another.
const page = await Promise.all(
  sections
    .filter(({ name }) => !only || only.includes(name))
    .map(async ({ name, load }) => ({ name, Section: (await load()).default })),
);

const Page = () => (
  <main className="kit-page">
    <nav className="kit-list">
      <a href="?">all</a>
      {sections.map(({ name }) => (
        <a key={name} href={`?only=${name}`}>
          {name}
        </a>
      ))}
    </nav>
    {page.map(({ name, Section }) => (
      <section key={name} id={name}>
        <h1>{name}</h1>
        <PartGuard name={`Section "${name}"`}>
          <Section />
        </PartGuard>
      </section>
    ))}
  </main>
);

createRoot(document.getElementById("root")!).render(
  <StrictMode>
    <ThemeProvider>
      <RouterProvider router={createHashRouter([{ path: "*", Component: Page }])} />
    </ThemeProvider>
  </StrictMode>,
);
