import { getPlatformStatistics } from "@/data/endpoints/customers";
import { replyOf } from "@/data/requests/outcome";
import { Asked } from "@/kit/feedback/Asked";
import { WorldBubbles } from "@/kit/maps/WorldBubbles";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { figuresOf } from "./figures";
import "./impact.css";

/** The platform's reach, for anybody to see: it stands outside of the frame and needs no sign-in. */
export const ImpactDashboard = () => (
  <ThemeProvider>
    <main id="impact">
      <Asked ask={() => replyOf(getPlatformStatistics())}>
        {(statistics) => (
          <div className="impact-columns">
            <section>
              <h1>
                {
                  "KELVRA helped Industries & customers to monitor & analyse their assets remotely which in turn brought peace of mind for industry owners."
                }
              </h1>
              <div className="klvr-card">
                <WorldBubbles name="Things" counts={statistics.things_location_data ?? {}} />
              </div>
            </section>
            <section>
              <h2>{"We empowered OEM's & our customers which led us to make"}</h2>
              <ul>
                {figuresOf(statistics).map(({ title, value }) => (
                  <li key={title} className="klvr-card">
                    <strong>{value}</strong>
                    {title}
                  </li>
                ))}
              </ul>
            </section>
          </div>
        )}
      </Asked>
    </main>
  </ThemeProvider>
);
