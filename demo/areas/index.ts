import "./alerts";
import "./cameras";
import "./customers";
import "./data";
import "./services";
import "./session";
import "./sign-up";
import "./things";
