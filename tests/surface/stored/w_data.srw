$KVExportHeader$w_data.srw
forward
global type w_data from window
end type
type n_1 from datastore within w_data
end type
end forward
global type w_data from window
integer Width = 2248
integer Height = 1516
string Title = "Untitled"
n_1 n_1
end type
global w_data w_data
on w_data.create
this.n_1=create n_1
end on
on w_data.destroy
destroy(this.n_1)
end on
type n_1 from datastore within w_data descriptor "kv_nvo" = "true" 
string DataObject = "d_orders"
end type
on n_1.create
call super::create
TriggerEvent( this, "constructor" )
end on
on n_1.destroy
TriggerEvent( this, "destructor" )
call super::destroy
end on
