#pragma once

class PainterRecord;
class Runtime;

void TakeChangedDocuments(PainterRecord&); // what programs of the desktop have saved since

// While one lives, what is made from the painted classes has the documents that their OLE controls have in
// the painter, saved or not.
class PaintedDocuments {
public:
    explicit PaintedDocuments(PainterRecord const&);
    ~PaintedDocuments();
    PaintedDocuments(PaintedDocuments const&) = delete;
    PaintedDocuments& operator=(PaintedDocuments const&) = delete;

private:
    Runtime& runtime;
};
