$KVExportHeader$w_graph_child.srw
forward
global type w_graph_child from w_graph
end type
end forward
global type w_graph_child from w_graph
end type
global w_graph_child w_graph_child
on w_graph_child.create
call super::create
end on
on w_graph_child.destroy
call super::destroy
end on
type gr_1 from w_graph`gr_1 within w_graph_child
end type
on gr_1.create
call super::create
Values.Label="it~'s"
end on
