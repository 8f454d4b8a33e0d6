import "./FlipMeter.css";

/** A counter as machines have them: each character on a card of its own, which turns when it changes. */
export const FlipMeter = ({ value = "1221" }: { value?: string }) => (
  <span className="flip-meter">
    {/* The cards would be read one by one. */}
    <span className="klvr-spoken">{value}</span>
    {[...value].map((character, place) => (
      <b key={`${place} ${character}`} aria-hidden>
        {character}
      </b>
    ))}
  </span>
);
