/** Large, and needed by some pages only. A group would bring them to all others. */
const large =
  /highcharts|leaflet|supercluster|topojson|world-atlas|d3-geo|xlsx|excel-file|jspdf|papaparse|(socket|engine)\.io|dejavu|i18n-iso|src\/kit\/(charts|maps|files)\//;

/** The floors below the rooms: no page may load the code of a room that it doesn't show. */
const isShared = (id: string) =>
  (/node_modules|src\/(kit|data|phone)\//.test(id) || id.startsWith("\0")) && !large.test(id);

/**
 * What many pages share comes in a few files: on the road each one costs time of its own. The counts
 * say how many pages (and other parts that are loaded late) have to need a module.
 */
export const codeSplitting = {
  groups: [
    // The sign-in screen, which must not wait for what others share.
    { name: "start", tags: ["$initial" as const], priority: 3 },
    { name: "kit", test: isShared, minShareCount: 60, priority: 2 },
    { name: "pieces", test: isShared, minShareCount: 12, priority: 1 },
  ],
};
