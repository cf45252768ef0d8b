#pragma once

// The kinds of views, as stored layouts of panes and the notices between views name them.
namespace ViewCode {
constexpr char layout[] = "WSL", controlList[] = "WSCL", nonVisualObjects[] = "WSNC", properties[] = "KVPL";
constexpr char script[] = "WSS", declarations[] = "WSV",
               prototype[] = "WSP"; // the second shows variables first
constexpr char eventList[] = "WSEL", functionList[] = "WSFL", structureList[] = "WSSL", structure[] = "WSX";
constexpr char menuBar[] = "WSBM", menuTree[] = "WSTM";
}
