#pragma once

#include "Classes/table/TableLedger.h"

// Of a Teen Patti table.
class TeenPattiLedger : public TableLedger {
public:
    using TableLedger::TableLedger;
};
