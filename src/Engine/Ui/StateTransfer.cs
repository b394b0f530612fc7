namespace Quillfern.Engine.Ui;

/// <summary>A widget, or a component, that goes on where the one before it was left, when a window is drawn anew while somebody uses it.</summary>
public interface IKeepsState
{
    /// <param name="before">A widget of the same class; for a component, the one that bore the earlier one.</param>
    void Succeed(Node before);
}

/// <summary>What the player has done in a window that is drawn anew: written lines, places in lists, choices and the keyboard's focus.</summary>
public static class StateTransfer
{
    /// <summary>Hands it from each widget to the one that stands in its place. They know each other by class, name and order.</summary>
    public static void Pass(Node before, Node after)
    {
        var (keyboard, pointer) = (Stage.Current.Keyboard, Stage.Current.Pointer);
        var (focused, pressed) = (keyboard.Focused, pointer.LastPressed);
        var left = before.Find<Node>().ToLookup(KeyOf);
        // What a widget takes over may bring others with it.
        foreach (var group in after.Find<Node>().ToArray().GroupBy(KeyOf))
        {
            Node[] earlier = [.. left[group.Key]];
            foreach (var (i, node) in group.Index().Take(earlier.Length))
            {
                (node as IKeepsState ?? node.GetComponent<IKeepsState>())?.Succeed(earlier[i]);
                if (earlier[i] == focused && !node.IsDestroyed) keyboard.Focus(node);
                // Where there are fewer now, and in lists, another one may have moved up.
                if (earlier[i] == pressed && earlier.Length == group.Count() && !IsInList(pressed)) pointer.PressedBefore(node);
            }
        }
    }

    private static bool IsInList(Node node) => node.Parent is { } above && (above is ScrollView || IsInList(above));

    private static (Type, string) KeyOf(Node node) => (node.GetType(), node.Name);
}
