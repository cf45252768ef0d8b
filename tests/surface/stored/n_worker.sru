$KVExportHeader$n_worker.sru
forward
global type n_worker from nonvisualobject
end type
end forward
global type n_worker from nonvisualobject autoinstantiate
event ue_work ( integer ai_times )
end type
type variables
private integer ii_done
end variables
on n_worker.create
call super::create
TriggerEvent( this, "constructor" )
end on
on n_worker.destroy
TriggerEvent( this, "destructor" )
call super::destroy
end on
