import { Button } from "antd";
import { applyBrandColour } from "@/kit/theme/brand";
import { Piece, Pieces } from "../Piece";

const meanings = ["running", "stopped", "notConnected", "fault", "warning", "information"];

export default function Theme() {
  return (
    <Pieces>
      <Piece name="Brand">
        <p>
          <Button onClick={() => applyBrandColour("#ff8500")}>#ff8500</Button>{" "}
          <Button onClick={() => applyBrandColour("#2497aa")}>#2497aa</Button>
        </p>
      </Piece>
      <Piece name="Meaning">
        {meanings.map((meaning) => (
          <span
            key={meaning}
            style={{
              display: "inline-block",
              margin: 4,
              padding: "4px 12px",
              borderRadius: 999,
              color: `var(--${meaning})`,
              background: `var(--${meaning}Soft)`,
            }}
          >
            {meaning}
          </span>
        ))}
      </Piece>
      <Piece name="Plain controls (without the control kit)">
        <label className="klvr-label" htmlFor="plain">
          Mobile number
        </label>
        <input id="plain" className="klvr-input" placeholder="98765 43210" />
        <p style={{ display: "flex", gap: 8, marginTop: 12 }}>
          <button type="button" className="klvr-button klvr-button-primary">
            Sign in
          </button>
          <button type="button" className="klvr-button">
            Back
          </button>
          <button type="button" className="klvr-button-link">
            Forgot password?
          </button>
        </p>
      </Piece>
      <Piece name="Type">
        <h1>Heading 22</h1>
        <h2>Title 18</h2>
        <h3>Large 16</h3>
        <p>
          Text 14, and <a href="#type">a link</a>
        </p>
        <p style={{ color: "var(--textQuiet)" }}>Quiet text</p>
      </Piece>
    </Pieces>
  );
}
