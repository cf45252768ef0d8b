$KVExportHeader$w_small.srw
forward
global type w_small from w_base
end type
type lb_fruit from listbox within w_small
end type
end forward
global type w_small from w_base
lb_fruit lb_fruit
end type
global w_small w_small
type variables
long il_count
end variables
on w_small.create
int iCurrent
call super::create
this.lb_fruit=create lb_fruit
iCurrent=UpperBound(this.Control)
this.Control[iCurrent+1]=this.lb_fruit
end on
on w_small.destroy
call super::destroy
destroy(this.lb_fruit)
end on
event open;il_count = 1
end event
type lb_fruit from listbox within w_small
integer X = 40
integer Y = 40
integer Width = 400
integer Height = 300
string Item[] = {"Apples","Pears"}
end type
