using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Ui;

/// <summary>
/// A painted piece of wood with a text, an icon or both. Given a task instead of an action, it takes no second press until that has
/// ended. What is put into <see cref="Node.Content"/> moves with the face.
/// </summary>
public class Button : Pressable
{
    private const float SHOWS_WAITING_AFTER = 0.25f;

    private readonly Node m_Face = new() { Stretch = 0 };
    private readonly Action m_Press;
    private Picture m_Picture;
    private Picture m_PressedPicture;
    private Picture m_GreyPicture;
    private Loader? m_Loader;
    private double m_LockedAt = double.PositiveInfinity;
    private bool m_IsWaiting;

    public Button(string picture, Text text, Action press, float type = 36)
    {
        m_Press = press;
        (m_Picture, m_PressedPicture, m_GreyPicture) = Pictures(picture);
        Size = m_Picture.Slice is { } slice ? m_Picture.Size - new Vector2(2 * slice.Margin) : m_Picture.Size;
        Add(m_Face);
        var look = picture.Contains("naked", StringComparison.Ordinal) ? TextLook.DarkBold : TextLook.Button;
        Label = new Label(text, look, type) { Active = !text.IsEmpty };
        m_Face.Add(Caption);
        Caption.Add(Label);
        OnMoved();
    }

    /// <summary>Locked from the press until the task has ended.</summary>
    public Button(string picture, Text text, Func<Task> press, float type = 36) : this(picture, text, static () => { }, type) =>
        m_Press = () => _ = Locked(press);

    public override Node Content => m_Face;
    public Label Label { get; }

    /// <summary>Icon and text, which stand together in the middle.</summary>
    private Row Caption { get; } = new() { Spacing = 18 };

    public Text Text
    {
        get => Label.Text;
        set
        {
            Label.Text = value;
            Label.Active = !value.IsEmpty;
        }
    }

    /// <summary>The name of a picture that stands before the text.</summary>
    public string? Icon
    {
        set
        {
            foreach (var old in Caption.Children.OfType<Image>().ToArray()) old.DestroyNow();
            if (value is not null) Caption.Insert(0, new Image(value, IconSize));
        }
    }

    protected virtual float IconSize => Label.Type * 1.6f;

    /// <summary>Grey, with a turning loader in place of the text, and deaf.</summary>
    public bool IsWaiting
    {
        get => m_IsWaiting;
        set
        {
            if (m_IsWaiting == value) return;
            m_IsWaiting = value;
            Caption.Active = !value;
            if (value && m_Loader is null) m_Face.Add(m_Loader = new Loader(Math.Min(68, Extent.Y * 0.6f)));
            if (m_Loader is not null) m_Loader.Active = value;
        }
    }

    public bool IsLocked { get; private set; }
    public override bool IsReady => Interactable && !IsLocked && !IsWaiting;

    /// <summary>Exchanges the painted piece.</summary>
    public void Paint(string picture) => (m_Picture, m_PressedPicture, m_GreyPicture) = Pictures(picture);

    /// <summary>Takes no press until the work has ended, however it ends; shows that it waits when this takes a while.</summary>
    public async Task Locked(Func<Task> work)
    {
        if (IsLocked) return;
        IsLocked = true;
        m_LockedAt = Stage.Current.Time.Real;
        try
        {
            await work();
        }
        catch (OperationCanceledException)
        {
            // Given up on purpose: there is nothing to tell.
        }
        catch (Exception fault)
        {
            Log.Error($"What the button {Name} started has failed.", fault);
        }
        finally
        {
            IsLocked = false;
            m_LockedAt = double.PositiveInfinity;
            IsWaiting = false;
        }
    }

    protected override void OnPress() => m_Press();

    public override void Update()
    {
        base.Update();
        if (Stage.Current.Time.Real - m_LockedAt > SHOWS_WAITING_AFTER) IsWaiting = true;
    }

    protected override void OnMoved()
    {
        m_Face.Scale = new Vector2(1 - 0.025f * Down);
        m_Face.Y = Rise - 8 * Down;
    }

    /// <summary>The face's middle lies higher than the box's, because of the lip under it.</summary>
    protected virtual float Rise => Extent.Y > 80 ? 5 : 4;

    protected internal override void Draw(Painter painter)
    {
        var picture = !Interactable || IsWaiting ? m_GreyPicture : Down > 0.5f ? m_PressedPicture : m_Picture;
        var size = Extent * (1 - 0.025f * Down);
        var box = new Box(Box.Centre - size / 2, size);
        Paint(painter, picture, box, Colour.White);
        if (!IsHovered || !IsReady) return;
        painter.Light = true;
        Paint(painter, picture, box, Colour.White.Fade(0.06f));
        painter.Light = false;
    }

    private static void Paint(Painter painter, Picture picture, in Box box, Colour tint)
    {
        if (picture.Slice is null) painter.Draw(picture, box, tint);
        else painter.DrawNine(picture, box, tint);
    }

    private static (Picture Up, Picture Down, Picture Grey) Pictures(string name)
    {
        var book = Stage.Current.Host.Pictures;
        var grey = GreyName(name);
        return (book[name], book.Has(name + "_onpress") ? book[name + "_onpress"] : book[name], book.Has(grey) ? book[grey] : book[name]);
    }

    private static string GreyName(string name)
    {
        foreach (var colour in (ReadOnlySpan<string>)["red", "orange", "green", "blue", "naked"])
            if (name.Contains("btn_" + colour) || name.Contains("btn_round_" + colour)) return name.Replace("_" + colour, "_grey");
        return name;
    }
}

/// <summary>A round button with an icon.</summary>
public sealed class RoundButton : Button
{
    public RoundButton(string picture, string icon, Action press, float size = 104) : base(picture, "", press) => Show(icon, size);
    public RoundButton(string picture, string icon, Func<Task> press, float size = 104) : base(picture, "", press) => Show(icon, size);

    protected override float IconSize => Extent.X * 0.42f;
    protected override float Rise => Extent.X * 0.04f;

    private void Show(string icon, float size)
    {
        Size = new Vector2(size);
        Icon = icon;
        OnMoved();
    }
}
