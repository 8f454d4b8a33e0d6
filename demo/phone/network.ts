import net, { type AddressInfo, type Socket } from "node:net";

/**
 * The phone's way to the platform, for the web view as well as for the plugins. All connections
 * break when it is cut, and none comes about until it is back.
 */
export async function openNetwork(platformPort: number) {
  const open = new Set<Socket>();
  let isCut = false;
  const server = net.createServer((near) => {
    if (isCut) return void near.destroy();
    const far = net.connect(platformPort, "127.0.0.1");
    for (const [end, other] of [
      [near, far],
      [far, near],
    ] as const) {
      open.add(end);
      end.on("error", () => other.destroy());
      end.on("close", () => {
        open.delete(end);
        other.destroy();
      });
      end.pipe(other);
    }
  });
  await new Promise<void>((resolve) => {
    server.listen(0, "127.0.0.1", resolve);
  });
  const breakAll = () => open.forEach((socket) => socket.destroy());
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    cut(cuts: boolean) {
      isCut = cuts;
      if (cuts) breakAll();
    },
    close() {
      server.close();
      breakAll();
    },
  };
}
