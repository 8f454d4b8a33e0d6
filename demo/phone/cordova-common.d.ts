declare module "cordova-common" {
  interface ScriptModule {
    name?: string;
    src: string;
    clobbers: { target: string }[];
    merges: { target: string }[];
    runs: boolean;
  }

  const cordova: {
    /** Reads the `plugin.xml` in a plugin's folder. */
    PluginInfo: new (folder: string) => { getJsModules(platform: string): ScriptModule[] };
  };
  export default cordova;
}
