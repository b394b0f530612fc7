using Quillfern.Engine.Sound.Synthesis;
using Quillfern.Engine.Tests.Support;

namespace Quillfern.Engine.Tests.Sound;

/// <summary>Tests every recipe that comes with the game.</summary>
public sealed class ProjectSoundsTests
{
    private static readonly RecipeBook m_Book = new(Path.Combine(Project.Folder, "sound"));

    public static TheoryData<string> Names => [.. m_Book.Recipes.Select(recipe => recipe.Name)];

    [Fact]
    public void All_recipes_can_be_read() => Assert.Empty(m_Book.Faults.Select(fault => fault.Message));

    [Theory]
    [MemberData(nameof(Names))]
    public void A_sound_is_heard_and_neither_clips_nor_clicks(string name)
    {
        var recipe = m_Book.Recipes.Single(recipe => recipe.Name == name);
        foreach (var take in recipe.Render())
        {
            var samples = take.Read();
            var peak = samples.Max(sample => Math.Abs((int)sample));
            Assert.InRange(peak, short.MaxValue / 50, short.MaxValue * 9 / 10);
            for (var channel = 0; channel < take.Channels; channel++)
            {
                var (first, last) = (samples[channel], samples[samples.Length - take.Channels + channel]);
                // The end of looping music leads into its beginning. All other sounds begin and end in silence.
                if (recipe.Loops) Assert.InRange(Math.Abs(first - last), 0, peak / 20);
                else Assert.True(Math.Abs((int)first) <= 2 && Math.Abs((int)last) <= 2, $"{name} clicks: {first}, {last}");
            }
        }
    }
}
