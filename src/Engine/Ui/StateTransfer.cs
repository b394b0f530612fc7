using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>
/// A widget or component that can take over the state of the one that it replaces, when a window is built again while the player uses it.
/// </summary>
public interface IKeepsState
{
    /// <param name="before">The replaced widget, of the same class. For a component, the node that had the replaced component.</param>
    void Succeed(Node before);
}

/// <summary>
/// Preserves what the player has done in a window that is built again: written text, scroll positions, choices and the keyboard's focus.
/// </summary>
public static class StateTransfer
{
    /// <summary>Passes the state of each widget to the one that replaces it. The two are matched by class, name and order.</summary>
    public static void Pass(Node before, Node after)
    {
        var (keyboard, pointer) = (Stage.Current.Keyboard, Stage.Current.Pointer);
        var (focused, isByKey, pressed) = (keyboard.Focused, keyboard.IsFocusedByKey, pointer.LastPressed);
        var left = before.Find<Node>().ToLookup(KeyOf);
        // The list is copied, since widgets may add nodes while they take over their state.
        foreach (var group in after.Find<Node>().ToArray().GroupBy(KeyOf))
        {
            Node[] earlier = [.. left[group.Key]];
            foreach (var (i, node) in group.Index().Take(earlier.Length))
            {
                (node as IKeepsState ?? node.GetComponent<IKeepsState>())?.Succeed(earlier[i]);
                // A text field that gets the focus by Tab selects its whole text, which must not happen while the player is writing.
                if (earlier[i] == focused && !node.IsDestroyed) keyboard.Focus(node, isByKey && node is not ITextInput);
                // The keyboard has just recorded the old control as the place to which Tab returns. That would keep the whole old window in memory.
                keyboard.Replace(earlier[i], node);
                // In a list, or if the number of widgets has changed, the new widget may stand for something else than the pressed one did.
                if (earlier[i] == pressed && earlier.Length == group.Count() && !IsInList(pressed)) pointer.PressedBefore(node);
            }
        }
    }

    private static bool IsInList(Node node) => node.Parent is { } above && (above is ScrollView || IsInList(above));

    private static (Type, string) KeyOf(Node node) => (node.GetType(), node.Name);
}
