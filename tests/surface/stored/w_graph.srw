$KVExportHeader$w_graph.srw
forward
global type w_graph from window
end type
type gr_1 from graph within w_graph
end type
end forward
global type w_graph from window
integer Width = 2248
integer Height = 1516
string Title = "Untitled"
gr_1 gr_1
end type
global w_graph w_graph
on w_graph.create
this.gr_1=create gr_1
this.Control[]={this.gr_1}
end on
on w_graph.destroy
destroy(this.gr_1)
end on
type gr_1 from graph within w_graph
integer X = 40
integer Y = 40
integer Width = 660
integer Height = 584
string Title = "Sales"
end type
on gr_1.create
TitleDispAttr = create grDispAttr
LegendDispAttr = create grDispAttr
PieDispAttr = create grDispAttr
Series = create grAxis
Series.DispAttr = create grDispAttr
Series.LabelDispAttr = create grDispAttr
Category = create grAxis
Category.DispAttr = create grDispAttr
Category.LabelDispAttr = create grDispAttr
Values = create grAxis
Values.DispAttr = create grDispAttr
Values.LabelDispAttr = create grDispAttr
TitleDispAttr.TextSize=-20
Category.DataType=adtDate!
Category.MinValDateTime=DateTime(2026-01-31,00:00:00.000000)
Values.RoundToUnit=rndNumber!
Values.MajorDivisions=5
Values.DispAttr.Format="~"~~~" 0"
Series.LabelDispAttr.Underline=true
PieDispAttr.TextColor=255
end on
on gr_1.destroy
destroy TitleDispAttr
destroy LegendDispAttr
destroy PieDispAttr
destroy Series.DispAttr
destroy Series.LabelDispAttr
destroy Series
destroy Category.DispAttr
destroy Category.LabelDispAttr
destroy Category
destroy Values.DispAttr
destroy Values.LabelDispAttr
destroy Values
end on
