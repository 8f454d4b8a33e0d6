/*
 * Returns a complete HTML page with a small order form for one machine, styles and script
 * included. Placing an order just swaps the form for a confirmation inside the page; nothing is
 * sent to a server. Both closing buttons post a message to the parent window, which has to listen
 * for it and remove the frame.
 */
import { assetOf } from "./world/assets";

/** Stands in for the order page of the fuel-delivery partner, which the application shows in a frame. */
export function serveFuelPartner(thing_id: number): string {
  // An unknown thing still gets a page, with general words in place of its name.
  const name = assetOf(thing_id)?.name ?? "your machine";
  // The name enters the script as a JSON string, so quotes in it can't break the code. Each <
  // becomes an escape, or a name containing a closing script tag would end the script early; the
  // doubled backslash leaves one in the page. The page shows the name through textContent, so it
  // appears as plain text.
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>Tankora</title>
<style>
  body { min-height: 100vh; margin: 0; padding: 24px; box-sizing: border-box; background: #f3f5f8; color: #1b2733; font: 16px/1.5 system-ui, sans-serif }
  form, #done { max-width: 420px; margin: 0 auto; display: grid; gap: 16px }
  h1 { margin: 0; font-size: 20px } p { margin: 0; color: #5b6776 }
  label { display: grid; gap: 4px } select, button { min-height: 44px; border-radius: 8px; font: inherit }
  select { border: 1px solid #8a94a1; background: #fff; padding: 0 12px }
  button { border: 0; background: #17324d; color: #fff; font-weight: 600 } button.quiet { background: none; color: #17324d }
  [hidden] { display: none !important }
</style>
<form id="order">
  <h1 id="title"></h1>
  <p>Delivered to where it stands. This is the demo's stand-in: nothing is ordered.</p>
  <label>How much?<select id="litres"><option>100</option><option selected>200</option><option>500</option></select></label>
  <button>Place order</button>
  <button type="button" class="quiet close">Cancel</button>
</form>
<div id="done" hidden>
  <h1>Order placed</h1>
  <p id="text"></p>
  <button type="button" class="close">Back to the application</button>
</div>
<script>
  const at = (id) => document.getElementById(id);
  const name = ${JSON.stringify(name).replaceAll("<", "\\u003c")};
  at("title").textContent = "Diesel for " + name;
  at("order").onsubmit = (event) => {
    event.preventDefault();
    at("text").textContent = at("litres").value + " litres are on their way to " + name + ".";
    at("order").hidden = true;
    at("done").hidden = false;
  };
  for (const button of document.querySelectorAll(".close"))
    button.onclick = () => parent.postMessage({ type: "close_tankora" }, "*");
</script>
</html>`;
}
