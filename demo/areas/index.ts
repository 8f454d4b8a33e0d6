import "./customers";
import "./data";
import "./services";
import "./session";
import "./things";
