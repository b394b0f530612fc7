namespace Quillfern.Engine.Ui;

/// <summary>A widget that goes on where the one before it was left, when a window is drawn anew while somebody uses it.</summary>
public interface ISuccessor
{
    /// <param name="before">A widget of the same class.</param>
    void Succeed(Node before);
}

/// <summary>What the player has done in a window that is drawn anew: written lines, places in lists, choices and the keyboard's focus.</summary>
public static class Succession
{
    /// <summary>Hands it from each widget to the one that stands in its place. They know each other by class, name and order.</summary>
    public static void Pass(Node before, Node after)
    {
        var focused = Stage.Current.Keyboard.Focused;
        var left = before.Find<Node>().Where(node => node is ISuccessor || node == focused).ToLookup(KeyOf);
        if (left.Count == 0) return;
        Dictionary<(Type, string), int> met = [];
        // What a widget takes over may bring others with it.
        foreach (var node in after.Find<Node>().ToArray())
        {
            var key = KeyOf(node);
            if (!left.Contains(key)) continue;
            var place = met.GetValueOrDefault(key);
            met[key] = place + 1;
            if (left[key].ElementAtOrDefault(place) is not { } earlier) continue;
            (node as ISuccessor)?.Succeed(earlier);
            if (earlier == focused && !node.IsDestroyed) Stage.Current.Keyboard.Focus(node);
        }
    }

    private static (Type, string) KeyOf(Node node) => (node.GetType(), node.Name);
}
