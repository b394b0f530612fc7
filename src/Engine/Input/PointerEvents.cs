/*
 * Forwards the calls of IPress and IDrag to optional delegates, so that a node can react without a
 * component class of its own. A delegate that isn't set turns its call into a no-op.
 */
namespace Quillfern.Engine.Input;

/// <summary>Lets any node answer the pointer: <c>With = { new PointerEvents { Clicked = _ => … } }</c>.</summary>
public sealed class PointerEvents : Component, IPress, IDrag
{
    public Action<PointerEvent>? Entered { get; set; }
    public Action<PointerEvent>? Exited { get; set; }
    public Action<PointerEvent>? Pressed { get; set; }
    public Action<PointerEvent>? Released { get; set; }
    public Action<PointerEvent>? Clicked { get; set; }
    public Action<PointerEvent>? DragBegan { get; set; }
    public Action<PointerEvent>? Dragged { get; set; }
    public Action<PointerEvent>? DragEnded { get; set; }

    /// <inheritdoc cref="IPress.Meaning"/>
    public Func<object>? Means { get; init; }

    /// <summary>
    /// Asked anew at each read. Without Means it is null every time, so two presses in a row count
    /// as having the same meaning.
    /// </summary>
    object? IPress.Meaning => Means?.Invoke();

    protected override void OnCreate() => Node.MeetsPointer = true;

    void IPress.Enter(in PointerEvent at) => Entered?.Invoke(at);
    void IPress.Exit(in PointerEvent at) => Exited?.Invoke(at);
    void IPress.Down(in PointerEvent at) => Pressed?.Invoke(at);
    void IPress.Up(in PointerEvent at) => Released?.Invoke(at);
    void IPress.Click(in PointerEvent at) => Clicked?.Invoke(at);
    /// <summary>
    /// One drag delegate is enough, whatever the direction. With only Clicked set, the drag passes
    /// to the nearest parent that can be dragged.
    /// </summary>
    bool IDrag.Takes(in PointerEvent start) => DragBegan is not null || Dragged is not null || DragEnded is not null;
    void IDrag.BeginDrag(in PointerEvent at) => DragBegan?.Invoke(at);
    void IDrag.Drag(in PointerEvent at) => Dragged?.Invoke(at);
    void IDrag.EndDrag(in PointerEvent at) => DragEnded?.Invoke(at);
}
