using System.Collections;
using System.Runtime.InteropServices;
using Quillfern.Engine.Motion;

namespace Quillfern.Engine;

/// <summary>
/// An element of the screen, or a holder for components. A screen is written as one nested initialiser; its nodes aren't active before the
/// outermost one is added to the live tree. Children are drawn in their order, the last on top.
/// </summary>
public partial class Node : Live, IEnumerable<Node>
{
    private readonly List<Node> m_Children = [];
    private List<Component>? m_Components;
    private bool m_Active = true;
    private string? m_Name;

    public string Name { get => m_Name ?? GetType().Name; set => m_Name = value; }
    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => m_Children;

    /// <summary>The children, for a fast loop that doesn't add or remove any.</summary>
    internal ReadOnlySpan<Node> Below => CollectionsMarshal.AsSpan(m_Children);
    public IReadOnlyList<Component> Components => m_Components ?? (IReadOnlyList<Component>)[];

    /// <summary>Whether the node itself is active. <see cref="IsActiveInTree"/> also depends on its parents.</summary>
    public bool Active
    {
        get => m_Active;
        set
        {
            if (m_Active == value) return;
            m_Active = value;
            if (Parent is { IsActiveInTree: true } || Parent is null && IsRoot) SetLive(value);
            LayoutChanged();
        }
    }

    public bool IsActiveInTree { get; private set; }

    /// <summary>The number of the frame in which the node last became active in the live tree.</summary>
    internal long CameAt { get; private set; }
    private protected override bool MayLive => IsActiveInTree;
    internal bool IsRoot { get; init; }

    /// <summary>The node that takes the children of a nested initialiser: <c>Content = { new Label(…), new Button(…) }</c>.</summary>
    public virtual Node Content => this;

    /// <summary>Takes the components of a nested initialiser: <c>With = { new Shine(), … }</c>.</summary>
    public ComponentList With => new(this);

    public void Add(params ReadOnlySpan<Node> children)
    {
        foreach (var child in children) Insert(m_Children.Count, child);
    }

    public void Insert(int index, Node child)
    {
        ObjectDisposedException.ThrowIf(child.IsDestroyed, child);
        for (Node? above = this; above is not null; above = above.Parent)
            if (above == child) throw new InvalidOperationException($"{child.Name} can't be put under itself.");

        var from = child.Parent;
        from?.m_Children.Remove(child);
        m_Children.Insert(Math.Min(index, m_Children.Count), child);
        child.Parent = this;
        child.PlaceChanged();
        from?.LayoutChanged();
        LayoutChanged();
        child.SetLive(IsActiveInTree && child.m_Active);
    }

    /// <summary>
    /// Moves the node to another parent. With <paramref name="keepPlace"/>, the node keeps its place and size on the screen.
    /// </summary>
    public void MoveTo(Node parent, bool keepPlace = false)
    {
        var (centre, scale) = (World.Translation, WorldScale);
        parent.Add(this);
        if (!keepPlace) return;
        Scale *= scale / WorldScale;
        MoveInWorld(centre);
    }

    public int ChildIndex
    {
        get => Parent?.m_Children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null) return;
            var siblings = Parent.m_Children;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent.LayoutChanged();
        }
    }

    public void BringToFront() => ChildIndex = int.MaxValue;

    public T AddComponent<T>(T component) where T : Component
    {
        if (component.HasNode) throw new InvalidOperationException($"{component.GetType().Name} has a node already.");
        component.Node = this;
        (m_Components ??= []).Add(component);
        if (IsActiveInTree) component.Enable();
        return component;
    }

    public T? GetComponent<T>() where T : class
    {
        if (m_Components is not null)
            foreach (var component in m_Components)
                if (component is T found) return found;
        return null;
    }

    /// <summary>Returns everything of a type among this node, all nodes under it and their components, inactive ones too.</summary>
    public IEnumerable<T> Find<T>() where T : class
    {
        // One stack for the whole search, since an iterator for each node would cost a megabyte in the lobby.
        var waiting = new Stack<Node>([this]);
        while (waiting.TryPop(out var node))
        {
            if (node is T self) yield return self;
            for (var i = 0; i < node.m_Components?.Count; i++)
                if (node.m_Components[i] is T found) yield return found;
            for (var i = node.m_Children.Count - 1; i >= 0; i--) waiting.Push(node.m_Children[i]);
        }
    }

    public Node? Find(string name)
    {
        if (Name == name) return this;
        foreach (var child in m_Children)
            if (child.Find(name) is { } found) return found;
        return null;
    }

    /// <summary>Destroys the node at the end of the frame. The node isn't drawn any more.</summary>
    public void Destroy() => Stage.Current.DestroyLater(this);

    public void DestroyNow()
    {
        if (IsDestroyed) return;
        SetLive(false);
        EndAll();
        Parent?.m_Children.Remove(this);
        Parent?.LayoutChanged();
        Parent = null;
    }

    /// <summary>Destroys the children from an index on, at the end of the frame. Their tweens stop immediately.</summary>
    public void Clear(int from = 0)
    {
        for (var i = from; i < m_Children.Count; i++)
        {
            Tween.Kill(m_Children[i]);
            m_Children[i].Destroy();
        }
    }

    internal void SetLive(bool live)
    {
        if (live == IsActiveInTree || IsDestroyed) return;
        IsActiveInTree = live;
        if (live) CameAt = Stage.Current.Time.Frame;
        if (live && Arranges) Stage.Current.Layouts.Add(this);
        if (live) Enable();
        else Disable();
        // OnEnable and OnDisable may add or remove components and children, so foreach can't be used here.
        for (var i = 0; m_Components is not null && i < m_Components.Count; i++)
        {
            if (live != IsActiveInTree) return;
            if (live) m_Components[i].Enable();
            else m_Components[i].Disable();
        }
        for (var i = 0; i < m_Children.Count; i++)
        {
            if (live != IsActiveInTree) return;
            m_Children[i].SetLive(live && m_Children[i].m_Active);
        }
    }

    private void EndAll()
    {
        for (var i = m_Children.Count - 1; i >= 0; i--) m_Children[i].EndAll();
        if (m_Components is not null)
            for (var i = m_Components.Count - 1; i >= 0; i--) m_Components[i].End();
        End();
    }

    IEnumerator<Node> IEnumerable<Node>.GetEnumerator() => m_Children.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => m_Children.GetEnumerator();

    public override string ToString() => Name;
}

/// <summary>Lets a nested initialiser add components.</summary>
public sealed class ComponentList(Node node) : IEnumerable<Component>
{
    public void Add(Component component) => node.AddComponent(component);
    public IEnumerator<Component> GetEnumerator() => node.Components.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
