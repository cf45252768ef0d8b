$KVExportHeader$w_heir.srw
forward
global type w_heir from w_data
end type
end forward
global type w_heir from w_data
end type
global w_heir w_heir
on w_heir.create
call super::create
end on
on w_heir.destroy
call super::destroy
end on
type n_1 from w_data`n_1 within w_heir
string DataObject = "d_invoices"
end type
