import "./Awaited.css";

/**
 * A grey bar in place of a value that is on its way, as long as so many digits. Names and frames can stand there from
 * the beginning, and nothing moves when the value comes.
 */
export const Awaited = ({ digits = 4 }: { digits?: number }) => (
  <span className="klvr-awaited" aria-busy="true" style={{ width: `${digits}ch` }}>
    &nbsp;
  </span>
);
