#pragma once

class PainterRecord;

// Asks for the data of a new form and lays out its fields. False: the developer has changed his mind.
bool MakeInitialForm(PainterRecord&, int dataSource);
